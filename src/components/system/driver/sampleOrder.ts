/** The fixed order that the two order summary pages show. */
export const sampleOrder = {
  address: '北京市大兴区机电路8号',
  contact: '何先生',
  contactPhone: '13900000000',
  genCompanyName: '示例汽车维修有限公司',
  wasteName: '废矿物油',
  weight: '10',
  wastePrice: '800',
  totalMoney: '8000',
}
