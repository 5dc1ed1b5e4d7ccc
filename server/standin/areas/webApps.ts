import type { FastifyReply } from 'fastify'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import type { StandinServers } from '../core/origins'

const names: Record<string, string> = {
  gf: '固废管理系统',
  sc: '服务商城',
  crm: '客户管理系统',
  cw: '财务小程序',
  filing: 'ICP备案信息',
}

/** A placeholder page for each web application that the app opens, with a link to a second page. */
export default function webApps(_api: Api, _desk: Desk, { host }: StandinServers): void {
  host.get<{ Params: { name: string } }>('/web-apps/:name', show)
  host.get<{ Params: { name: string } }>('/web-apps/:name/*', show)

  function show({ params, url }: { params: { name: string }; url: string }, reply: FastifyReply) {
    const name = names[params.name]
    if (!name) return reply.code(404).send({ code: 404, msg: '网页不存在' })
    const isSecond = url.includes('/second')
    const title = isSecond ? `${name} · 详情` : name
    return reply.type('text/html; charset=utf-8').send(`<!doctype html>
<html lang="zh-CN">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<body style="font: 16px/1.7 sans-serif; margin: 24px; color: #1d2129">
<h1 style="font-size: 20px">${title}</h1>
<p>演示页面：真实环境中，这里是独立的网页应用。</p>
${isSecond ? '' : `<p><a href="/web-apps/${params.name}/second" style="color: #0b7a4b">查看详情</a></p>`}
</body>
</html>`)
  }
}
