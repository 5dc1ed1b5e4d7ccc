// Outside waste uses the endpoints of own waste; `wasteSource` in the list query tells them apart.
export { getCompany, gettransitOrderList, sendApplyTransit } from './selfTransitApplyApi'
