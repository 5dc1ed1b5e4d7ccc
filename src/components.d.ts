import type DropdownFilter from './components/common/list/dropdownFilter.vue'
import type NoData from './components/common/list/NoData.vue'
import type SearchDrawer from './components/common/list/searchDrawer.vue'
import type SystemMenu from './components/common/menu/systemMenu.vue'
import type AuthPopup from './components/common/popup/authPopup.vue'
import type KeySelect from './components/common/popup/keySelect.vue'
import type MessagePopup from './components/common/popup/messagePopup.vue'
import type SelectSearch from './components/common/popup/selectSearch.vue'
import type CustomTable from './components/common/table/customTable.vue'
import type FixedTable from './components/common/table/fixedTable.vue'

/**
 * Types of the components that `globals.ts` registers globally. They load on first render, so a page
 * that calls their methods imports them instead.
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
