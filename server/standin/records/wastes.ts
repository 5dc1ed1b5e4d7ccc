/** The waste codes that the collecting company holds. */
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
