import { createHost } from './host'
import { hasRealServers, host, port } from './settings'

const isDev = process.argv.includes('--dev')
const app = await createHost({ isDev })
const address = await app.listen({ port, host }).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`\n  端口 ${port} 已被占用。换一个端口：PORT=${port + 10} npm start\n`)
  process.exit(1)
})

if (!isDev) {
  console.log(`\n  应用已启动：${address.replace('[::1]', 'localhost')}\n`)
  if (!hasRealServers) {
    const { accounts, demoPassword, roleNames } = await import('./standin/records/accounts')
    console.log(`  工作台（带手机外设）：${address}/desk\n`)
    console.log(`  演示账号，密码均为 ${demoPassword()}：`)
    for (const { userName, nickName, roles } of accounts.rows) {
      const names = roles.map((role) => roleNames[role] ?? role).join('、')
      console.log(`    ${userName}  ${nickName}  ${names}（${roles.join(', ')}）`)
    }
  }
}
