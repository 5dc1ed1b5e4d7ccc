import type { Component } from 'vue'

const files = import.meta.glob<{ default: Component }>('./gallery/*.vue')

/** One page per file in `gallery/`, by file name. */
export const examples = new Map(
  Object.entries(files).map(([file, load]) => [file.slice('./gallery'.length, -4), load]),
)
