import type { ManualReceipt } from '@/api/waste/generationOrderApi'
import { blankPacking } from '@/components/common/waste/packing'
import { wasteTraits } from '@/components/system/waste/registeredWaste'

export const blankReceipt = (): ManualReceipt => ({
  ...wasteTraits(undefined),
  ...blankPacking(),
  id: '',
  code: '',
  foreignCompanyName: '',
  generateTime: '',
  genFacility: '',
  wasteName: '',
  disposition: '',
  detailedDestination: '',
  weight: '',
  packType: '',
  packCode: '',
  trackCompanyName: '',
  trackDriverName: '',
  trackCarNumber: '',
  remark: '',
  whetherCheckout: false,
  wasteSource: 'WLWF',
  otherSource: 'Y',
})
