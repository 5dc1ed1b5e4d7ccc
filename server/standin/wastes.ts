/** The waste codes that the collecting company holds, and the clients it has signed with. */
export const relations = [
  {
    id: '9001',
    wasteCode: '243-001-31',
    typeName: 'HW31含铅废物',
    wasteName: '废铅蓄电池',
    ylRegisterType: 'DC',
  },
  {
    id: '9002',
    wasteCode: '900-214-08',
    typeName: 'HW08废矿物油与含矿物油废物',
    wasteName: '废矿物油',
    ylRegisterType: 'FY',
  },
  {
    id: '9003',
    wasteCode: '900-047-49',
    typeName: 'HW49其他废物',
    wasteName: '实验室废液',
    ylRegisterType: 'ZHWF',
    subtype: 'sys',
  },
  {
    id: '9004',
    wasteCode: '900-041-49',
    typeName: 'HW49其他废物',
    wasteName: '沾染废物（废包装桶）',
    ylRegisterType: 'ZHWF',
    subtype: 'gy',
  },
  {
    id: '9005',
    wasteCode: '900-249-08',
    typeName: 'HW08废矿物油与含矿物油废物',
    wasteName: '其他废矿物油',
    ylRegisterType: 'ZHWF',
    subtype: 'qx',
  },
  {
    id: '9006',
    wasteCode: '900-404-06',
    typeName: 'HW06废有机溶剂',
    wasteName: '废有机溶剂',
    ylRegisterType: 'ZHWF',
    subtype: 'sys',
  },
]

export const relationIds = (wasteCode: string) =>
  wasteCode.split(',').map((code) => relations.find((one) => one.wasteCode === code)?.id ?? '')

export const clients = [
  {
    id: '4001',
    clientName: '科达仪器厂',
    lat: 39.93,
    lng: 116.45,
    address: '北京市朝阳区酒仙桥路10号',
    pointOfContact: '周敏',
    tel: '13900002001',
    socialCreditCode: '91110105MA0200001X',
    operator: '周敏',
  },
  {
    id: '4002',
    clientName: '仁和医院检验中心',
    lat: 39.95,
    lng: 116.31,
    address: '北京市海淀区学院路5号',
    pointOfContact: '林涛',
    tel: '13900002002',
    socialCreditCode: '91110108MA0200002X',
    operator: '林涛',
  },
  {
    id: '4003',
    clientName: '华东理化实验室',
    lat: 39.87,
    lng: 116.29,
    address: '北京市丰台区科技园8号',
    pointOfContact: '邓丽',
    tel: '13900002003',
    socialCreditCode: '91110106MA0200003X',
    operator: '邓丽',
  },
].map((client) => ({
  ...client,
  province: '北京市',
  city: '北京市',
  county: client.address.slice(3, 6),
}))
