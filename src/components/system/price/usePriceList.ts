import { ref } from 'vue'
import { onTitleButton, openPage, type PagePath, usePage } from '@/runtime/pages'
import { checkRole } from '@/utils/permission'
import { priceKeepers } from './prices'

/** Returns the displayed waste kind, and lets price keepers open `form` from the title bar. */
export function usePriceList(form: PagePath) {
  const type = ref('DC')
  usePage().hasTitleButtons.value = checkRole(priceKeepers)
  onTitleButton(() => openPage(form, { viewType: 'add', type: type.value, param: '""' }))
  return type
}
