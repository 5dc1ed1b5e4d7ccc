import { startHost } from './host'
import { savePath } from './nationalRelay'
import { missingSettings, readSettings, SettingError } from './settings'

function stop(message: string): never {
  console.error(`\n  ${message}\n`)
  process.exit(1)
}

async function start(devPort: number | undefined) {
  const settings = readSettings(process.env)
  const { address, relayPort } = await startHost(settings, devPort)
  if (!devPort) console.log(`\n  应用已启动：${address.replace('[::1]', 'localhost')}\n`)

  console.log(
    settings.hasRealServers
      ? '  使用真实服务器：演示数据和工作台已关闭。\n'
      : '  未设置任何服务器：使用演示数据，停止后不保留。\n',
  )
  if (settings.hasRealServers) {
    if (relayPort) {
      const { env } = settings.app
      console.log(`  国家系统的保存请求：${savePath(env)}（APP_ENV=${String(env)}）`)
      console.log(`  国家系统页面的中转端口：${relayPort}`)
    }
    if (relayPort && !settings.publicOrigins) {
      console.log('  手机须能直接访问该端口；经代理访问时，请设置 APP_ORIGIN 和 RELAY_ORIGIN。\n')
    }
    for (const line of missingSettings(process.env)) console.warn(`  未设置 ${line}`)
  } else if (!devPort) {
    const { accounts, demoPassword, roleNames } = await import('./standin/records/accounts')
    console.log(`  工作台（带手机外设）：${address}/desk\n`)
    console.log(`  演示账号，密码均为 ${demoPassword()}：`)
    for (const { userName, nickName, roles, status } of accounts.rows) {
      const names = roles.map((role) => roleNames[role] ?? role).join('、')
      console.log(
        `    ${userName}  ${nickName}  ${names}（${roles.join(', ')}）${status === '1' ? ' 已停用' : ''}`,
      )
    }
  }
}

// `--dev PORT` names the port on which Vite serves the app.
const devFlag = process.argv.indexOf('--dev')
await start(devFlag < 0 ? undefined : Number(process.argv[devFlag + 1])).catch(
  (error: NodeJS.ErrnoException & { port?: number }) => {
    if (error instanceof SettingError) stop(error.message)
    if (error.code === 'EADDRINUSE') {
      const name = error.port === readSettings(process.env).port ? 'PORT' : 'RELAY_PORT'
      stop(`端口 ${error.port} 已被占用。换一个端口：${name}=${error.port! + 10} npm start`)
    }
    if (['EADDRNOTAVAIL', 'ENOTFOUND', 'EAI_AGAIN'].includes(error.code ?? '')) {
      stop('设置 HOST 有误：应为本机的地址，如 127.0.0.1 或 0.0.0.0')
    }
    throw error
  },
)
