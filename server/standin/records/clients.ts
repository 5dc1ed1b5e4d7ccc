import type { ClientForm } from '../../../src/api/crm/crmClientApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import type { Call } from '../core/api'
import { table, when } from '../core/engine'
import { accountOf, companies } from './accounts'
import { producers } from './partners'

/** The customers of the collecting company. */
export interface Client extends ClientForm {
  id: string
  operator: string
  createTime: string
}

type Seed = [name: string, address: string, contact: string, lat: number, lng: number]

const seeds: Seed[] = [
  ['科达仪器厂', '朝阳区酒仙桥路10号', '周敏', 39.93, 116.45],
  ['仁和医院检验中心', '海淀区学院路5号', '林涛', 39.95, 116.31],
  ['华东理化实验室', '丰台区科技园8号', '邓丽', 39.87, 116.29],
  ['北方精密机械有限公司', '朝阳区建国路88号', '高翔', 39.908, 116.472],
  ['安捷汽车服务连锁（望京旗舰店）', '朝阳区望京街9号', '罗兰', 39.995, 116.476],
  ['清源水质检测中心', '海淀区中关村南大街12号', '韩旭', 39.962, 116.324],
  ['宏图印刷包装厂', '丰台区南四环西路128号', '谢芳', 39.829, 116.297],
  ['金鼎电镀A&B车间', '朝阳区十八里店乡6号', '丁凯', 39.858, 116.489],
  ['同济口腔门诊部', '海淀区苏州街20号', '潘婷', 39.975, 116.306],
  ['盛世汽修', '丰台区丰台北路33号', '', 39.866, 116.302],
  ['博睿生物科技有限公司', '海淀区上地信息路1号', '汪洋', 40.034, 116.308],
  ['星辰涂料有限公司', '朝阳区东坝中路17号', '石磊', 39.966, 116.543],
  ['宏达精密机械有限公司', '大兴区机电路8号', '何建平', 39.762, 116.345],
  ['华晨电子材料有限公司', '大兴区荣华南路15号', '吕倩', 39.789, 116.517],
]

export const salesRoles = [
  Role.admin,
  Role.salesperson,
  Role.marketingClerk,
  Role.marketingSupervisor,
  Role.businessManager,
  Role.businessDirector,
  Role.divisionLeader,
  Role.generalManager,
  Role.chairman,
]

/** Whether the caller works in the collecting company's sales or management. */
export const isSalesStaff = ({ user, role }: Call) =>
  user.company.companyId === companies.platform.companyId && isOneOf(role, salesRoles)

/** The last two clients keep their stored waste on the platform. */
const producerNamed = (name: string) => producers.find((one) => one.companyName === name)

const salesman = accountOf('13800000006')!

export const clients = table<Client>(() =>
  seeds.map(([clientName, address, contact, lat, lng], at) => ({
    id: String(4001 + at),
    clientName,
    socialCreditCode:
      producerNamed(clientName)?.licenseNumber ??
      `91110105MA02000${String(at + 1).padStart(2, '0')}X`,
    salesmanId: salesman.id,
    salesmanName: salesman.nickName,
    businessScope: '技术开发、技术服务、产品检测',
    pointOfContact: contact,
    operator: contact,
    tel: contact && `139000020${String(at + 1).padStart(2, '0')}`,
    landline: at % 2 ? '' : `010-6430${2100 + at}`,
    province: '北京市',
    city: '北京市',
    county: address.slice(0, 3),
    lat,
    lng,
    address: `北京市${address}`,
    typesOfWasteProduced: ['HW49', 'HW08', 'HW31'][at % 3]!,
    clientSourceType: String((at % 3) + 1),
    clientType: at < 3 || producerNamed(clientName) ? '2' : String(at % 2),
    clientLevel: ['A', 'B', 'C'][at % 3]!,
    customerStarRating: String(5 - (at % 4)),
    comprehensiveEvaluation: at % 3 ? '' : '回款及时，现场管理规范',
    annualPurchaseFrequency: `${(at % 4) + 1}次`,
    salesPeriod: at % 2 ? '3月、9月' : '每季度末',
    salesMethod: String((at % 2) + 1),
    progress: at < 3 ? '已签订年度合同' : '已发送报价，等待回复',
    originalServiceProvider: '',
    solidWasteAccount: at < 3 ? `khu${4001 + at}` : '',
    solidWastePwd: at < 3 ? 'Gf@2026' : '',
    theManagementPlan: at < 3 ? '1' : '0',
    createTime: when(-at * 9 - 1),
  })),
)
