import type { Component } from 'vue'
import { lazyComponent } from '@/components/common/display/lazyComponent'
import { whenIdle } from '@/runtime/codeLoading'

const files = import.meta.glob<{ default: Component }>('./*.vue')

/** The roles' home and work tab components: every file in this folder, by name. */
export const roleComponents: Record<string, Component> = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [
    file.slice('./'.length, -'.vue'.length),
    lazyComponent(load),
  ]),
)

/** Prefetches the code of one of them while idle. */
export const fetchRoleAhead = (name: string) =>
  whenIdle(() => void files[`./${name}.vue`]?.().catch(() => {}))
