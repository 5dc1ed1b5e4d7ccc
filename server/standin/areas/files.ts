import type { Api, Call } from '../core/api'
import { refuse } from '../core/engine'
import { storeFile } from '../core/files'

export default function files(api: Api): void {
  const keep = async ({ file }: Call) => storeFile(await file())
  // Registration uploads its photos before there is a token.
  api.post('/system/oss/upload', keep, { isOpen: true })
  api.post('/biz/oss/upload', keep)

  // The licence recognition stores the photo and returns the fields read from it.
  api.post(
    '/crmApp/clientInfo/getBusinessLicenseInfo',
    async ({ file }) => {
      const { name, type, data } = await file()
      if (!type.startsWith('image/')) refuse('未识别到营业执照，请重新上传')
      return {
        url: storeFile({ name, type, data }).url,
        companyName: '北京绿源汽车维修有限公司',
        legalPerson: '赵建国',
        creditCode: '91110105MA01KY7T3P',
        businessScope: '汽车维修；汽车零配件销售；废旧物资回收（不含危险废物）',
      }
    },
    { isOpen: true },
  )
}
