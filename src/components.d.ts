import type AuthPopup from './components/common/authPopup.vue'
import type DropdownFilter from './components/common/dropdownFilter.vue'
import type KeySelect from './components/common/keySelect.vue'
import type MessagePopup from './components/common/messagePopup.vue'
import type NoData from './components/common/NoData.vue'
import type SearchDrawer from './components/common/searchDrawer.vue'
import type SelectSearch from './components/common/selectSearch.vue'

/** The types of the components that `app.ts` registers by name, for the templates that place them. */
declare module 'vue' {
  interface GlobalComponents {
    authPopup: typeof AuthPopup
    dropdownFilter: typeof DropdownFilter
    keySelect: typeof KeySelect
    messagePopup: typeof MessagePopup
    NoData: typeof NoData
    searchDrawer: typeof SearchDrawer
    selectSearch: typeof SelectSearch
  }
}
