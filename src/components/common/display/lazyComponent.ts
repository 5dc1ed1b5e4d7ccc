import { defineAsyncComponent, type Component } from 'vue'
import LazyPlaceholder from './LazyPlaceholder.vue'

/** A large part of a page, with code of its own. */
export const lazyComponent = (loader: () => Promise<{ default: Component }>): Component =>
  defineAsyncComponent({
    loader,
    loadingComponent: LazyPlaceholder,
    errorComponent: LazyPlaceholder,
  })
