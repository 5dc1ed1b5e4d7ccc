import type { SignIn } from '../../../src/api/crm/attendanceRecordApi'
import { forbid, restricted } from '../core/access'
import type { Api } from '../core/api'
import { earlierOn, numericId, page, pick, refuse, table, when } from '../core/engine'
import { clients, isSalesStaff } from '../records/clients'

const records = table<SignIn & { id: string; createName: string; createTime: string }>(
  () =>
    clients.rows.slice(0, 12).map((client, at) => ({
      id: numericId(),
      companyName: client.clientName,
      remark: at % 3 ? '' : '签订年度合同',
      longitude: Number(client.lng),
      latitude: Number(client.lat),
      province: client.province,
      city: client.city,
      district: client.county,
      address: client.address.split(client.county).at(-1)!,
      picture: at % 2 ? '' : '/static/images/demo/gate.svg',
      createName: '孙晓明',
      createTime: earlierOn(-at, 1),
    })),
  numericId,
)

const placeOf = ({ province = '', city = '', district = '', address = '' }: SignIn) =>
  province + city + district + address

export default function attendance(open: Api): void {
  const api = restricted(open, isSalesStaff)

  api.get('/biz/attendanceRecord/list', ({ query, user }) => {
    const wanted = String(query['query'] ?? '')
    const own = records.rows.filter((one) => one.createName === user.nickName)
    return page(
      own.filter((one) => `${one.companyName} ${placeOf(one)}`.includes(wanted)),
      query,
    )
  })
  api.get('/biz/attendanceRecord/:id', ({ params, user }) => {
    const record = records.get(params['id'])
    return record.createName === user.nickName ? record : forbid()
  })
  api.post('/biz/attendanceRecord', ({ body, user }) => {
    const record = pick<SignIn, keyof SignIn>(body, [
      'companyName',
      'remark',
      'longitude',
      'latitude',
      'province',
      'city',
      'district',
      'address',
      'picture',
    ]) as SignIn
    if (!record.companyName) refuse('请先填写拜访对象')
    records.add({ ...record, createName: user.nickName, createTime: when() })
  })
}
