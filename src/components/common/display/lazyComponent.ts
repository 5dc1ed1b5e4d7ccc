import { type Component, defineAsyncComponent } from 'vue'
import { loadCode } from '@/runtime/codeLoading'
import LazyPlaceholder from './LazyPlaceholder.vue'

/** Creates a lazily loaded component for a large part of a page. */
export const lazyComponent = (loader: () => Promise<{ default: Component }>): Component =>
  defineAsyncComponent({
    loader: () => loadCode(loader),
    loadingComponent: LazyPlaceholder,
    errorComponent: LazyPlaceholder,
    timeout: 30000,
  })
