import { savePath } from '../../nationalRelay'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { onReset, refuse } from '../core/engine'
import { nationalPage, origins, type StandinServers } from '../core/origins'
import { total } from '../core/sums'
import { type Order, orders } from '../records/orders'

/** The national manifest system's pages. One saves by XMLHttpRequest, the others by fetch. */
const steps = {
  new: { title: '新建转移联单', button: '保存联单', isXhr: false },
  start: { title: '运输开始', button: '确认起运', isXhr: true },
  end: { title: '运输结束', button: '确认到达', isXhr: false },
} as const

type Step = keyof typeof steps

const saveUrl = `/national${savePath(process.env['APP_ENV'])}`
const sessionCookie = 'NATIONAL_SESSION=1'

let serial = 0
onReset(() => (serial = 0))

const escape = (text: string) => text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

function pageOf(step: Step, order: Order): string {
  const { title, button, isXhr } = steps[step]
  const save = isXhr
    ? `const request = new XMLHttpRequest()
       request.open('POST', address)
       request.onload = () => { alert('保存成功'); done() }
       request.send(body)`
    : `fetch(address, { method: 'POST', body }).then(done)`
  const rows = [
    ['联单编号', order.countryPlanNo ?? '保存后生成'],
    ['移出单位', order.tripartiteName],
    ['运输单位', order.ysCompanyName],
    ['接受单位', order.hsCompanyName],
    ['危废名称', order.lines[0]?.wasteName ?? ''],
    ['重量（吨）', String(total(order.lines))],
  ]
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title>
<style>body{margin:0;font:16px/1.6 sans-serif;background:#eef3fa;color:#123}
h1{margin:0;padding:14px;background:#1c5aa8;color:#fff;font-size:18px}
dl{margin:12px;padding:12px;background:#fff;border-radius:6px}dt{color:#567;font-size:13px}dd{margin:0 0 8px}
button{display:block;width:calc(100% - 24px);margin:12px;padding:14px;border:0;border-radius:6px;background:#1c5aa8;color:#fff;font-size:17px}</style>
<h1>${title}</h1>
<dl>${rows.map(([name, value]) => `<dt>${name}</dt><dd>${escape(value!)}</dd>`).join('')}</dl>
<button id="save">${button}</button>
<script>
document.getElementById('save').onclick = (event) => {
  const address = '${origins.national}${saveUrl}'
  const body = JSON.stringify({ generationId: ${JSON.stringify(order.generationId)} })
  const done = () => { event.target.textContent = '已保存' }
  ${save}
}
</script></html>`
}

/** As strict as the real system: it bans frames, and checks cookie and origin of a save. */
export default function nationalArea(api: Api, _desk: Desk, { national }: StandinServers): void {
  const orderOf = (generationId: unknown) =>
    orders.rows.find((row) => row.generationId === generationId)

  for (const step of Object.keys(steps) as Step[]) {
    national.get<{ Querystring: { generationId?: string } }>(
      `/national/${step}`,
      (request, reply) => {
        const order = orderOf(request.query.generationId)
        return reply
          .code(order ? 200 : 404)
          .headers({
            'x-frame-options': 'DENY',
            'set-cookie': `${sessionCookie}; Domain=national.example; Path=/; HttpOnly`,
          })
          .type('text/html; charset=utf-8')
          .send(order ? pageOf(step, order) : '<h1>联单不存在</h1>')
      },
    )
  }

  national.post(saveUrl, (request, reply) => {
    const { cookie, origin } = request.headers
    if (!cookie?.includes(sessionCookie) || origin !== origins.national) {
      return reply.code(403).send({ msg: '会话无效' })
    }
    const given = JSON.parse(String(request.body)) as { generationId: string }
    const order = orderOf(given.generationId)
    if (!order) return reply.code(500).send({ msg: '联单不存在' })
    order.countryPlanNo ??= `GJ${order.generationId.slice(2)}${String(++serial).padStart(2, '0')}`
    return { code: 0, countryPlanNo: order.countryPlanNo }
  })

  // Reporting a step twice changes nothing.
  api.post('/biz/socialSource/updateJoin', ({ body }) => {
    const { id, countryPlanNo, nationalStatus } = body
    const order =
      orders.rows.find((row) => row.generationId === id || row.countryPlanNo === id) ??
      refuse('联单不存在')
    order.countryPlanNo = String(countryPlanNo)
    return nationalStatus === 'LDADDQR'
      ? { redirectAppUrl: nationalPage('start', order.generationId) }
      : {}
  })
}
