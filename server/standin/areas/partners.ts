import type { Api } from '../core/api'
import { filter, page } from '../core/engine'
import { companies } from '../records/accounts'
import { carriers, type Receiver, receiverOf, receivers, sites } from '../records/partners'

// Pages read the name and the position under different keys.
const receiverRow = ({ companyId, companyName, lat, lng, ...one }: Receiver) => ({
  id: companyId,
  name: companyName,
  companyName,
  address: one.address,
  licenseNumber: one.licenseNumber,
  contact: one.contact,
  contactPhone: one.contactPhone,
  lat,
  lng,
  latitude: lat,
  longitude: lng,
})

/** The lists of carriers and receiving units. */
export default function partnerArea(api: Api): void {
  api.get('/biz/company/trackingCompany/list', ({ query }) => page(carriers, query))

  const reception = '/biz/company/receptionCompany'
  api.get(`${reception}/list`, ({ query }) => page(receivers.map(receiverRow), query))
  api.get(`${reception}/companyList`, ({ query }) =>
    filter(receivers, query, { companyName: 'has' }).map(receiverRow),
  )
  api.get(
    `${reception}/getBranchList`,
    ({ query }) => receiverOf(query['companyId'])?.branches ?? [],
  )

  // Without a type it lists the receivers. The caller's own company is never a destination.
  api.get('/biz/app/company/getList', ({ query, user }) => {
    const type = String(query['companyType'] ?? '').toUpperCase()
    const all = [...sites, { ...companies.transport, address: carriers[0]!.address }]
    return (type ? all.filter((one) => one.companyType === type) : receivers)
      .filter((one) => one.companyId !== user.company.companyId)
      .map(({ companyId, companyName, address }) => ({ id: companyId, companyName, address }))
  })
}
