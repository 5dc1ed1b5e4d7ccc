import { defineAsyncComponent, type Component } from 'vue'
import LatePart from './LatePart.vue'

/** A large part of a page, with code of its own. */
export const latePart = (loader: () => Promise<{ default: Component }>): Component =>
  defineAsyncComponent({ loader, loadingComponent: LatePart, errorComponent: LatePart })
