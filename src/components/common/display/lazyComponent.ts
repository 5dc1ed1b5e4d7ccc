import { defineAsyncComponent, type Component } from 'vue'
import { loadCode } from '@/runtime/codeLoading'
import LazyPlaceholder from './LazyPlaceholder.vue'

/** A large part of a page, with code of its own. */
export const lazyComponent = (loader: () => Promise<{ default: Component }>): Component =>
  defineAsyncComponent({
    loader: () => loadCode(loader),
    loadingComponent: LazyPlaceholder,
    errorComponent: LazyPlaceholder,
  })
