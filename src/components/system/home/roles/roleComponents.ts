import type { Component } from 'vue'
import { lazyComponent } from '@/components/common/display/lazyComponent'

const files = import.meta.glob<{ default: Component }>('./*.vue')

/** What the roles see on their home and work tabs: each file of this folder, by its name. */
export const roleComponents: Record<string, Component> = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [
    file.slice('./'.length, -'.vue'.length),
    lazyComponent(load),
  ]),
)
