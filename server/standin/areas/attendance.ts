import type { AttendanceRecord, SignIn } from '../../../src/api/attendanceRecordApi'
import type { Api } from '../core/api'
import { clients } from '../records/clients'
import { page, pick, refuse, table, when } from '../core/engine'

const records = table<AttendanceRecord>(() =>
  clients.rows.map((client, at) => ({
    id: String(4601 + at),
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
    createTime: when(-at, -1),
  })),
)

const placeOf = ({ province = '', city = '', district = '', address = '' }: AttendanceRecord) =>
  province + city + district + address

export default function attendance(api: Api): void {
  api.get('/biz/attendanceRecord/list', ({ query, user }) => {
    const wanted = String(query['query'] ?? '')
    const own = records.rows.filter((one) => one.createName === user.nickName)
    return page(
      own.filter((one) => `${one.companyName} ${placeOf(one)}`.includes(wanted)),
      query,
    )
  })
  api.get('/biz/attendanceRecord/:id', ({ params }) => records.get(params['id']))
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
