import type AuthPopup from './components/common/authPopup.vue'
import type CustomTable from './components/common/customTable.vue'
import type DropdownFilter from './components/common/dropdownFilter.vue'
import type FixedTable from './components/common/fixedTable.vue'
import type KeySelect from './components/common/keySelect.vue'
import type MessagePopup from './components/common/messagePopup.vue'
import type NoData from './components/common/NoData.vue'
import type SearchDrawer from './components/common/searchDrawer.vue'
import type SelectSearch from './components/common/selectSearch.vue'
import type SystemMenu from './components/common/systemMenu.vue'

/**
 * The types of the components that `app.ts` registers by name, for the templates that place them.
 * Such a one comes when it is first drawn: a page that calls its methods imports it instead.
 */
declare module 'vue' {
  interface GlobalComponents {
    authPopup: typeof AuthPopup
    customTable: typeof CustomTable
    dropdownFilter: typeof DropdownFilter
    fixedTable: typeof FixedTable
    keySelect: typeof KeySelect
    messagePopup: typeof MessagePopup
    NoData: typeof NoData
    searchDrawer: typeof SearchDrawer
    selectSearch: typeof SelectSearch
    systemMenu: typeof SystemMenu
  }
}
