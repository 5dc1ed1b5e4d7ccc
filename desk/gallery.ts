import type { Component } from 'vue'
import { startApp } from '@/app'
import { pageLoader, pageWindow } from '@/screens'
import { examples } from './examples'
import '@/globals'

type Load = () => Promise<{ default: Component }>

const load = (file: Load) => async () => (await file()).default
const list = load(() => import('./GalleryList.vue'))

// The examples are pages; any other path resolves to the app's own pages.
startApp({
  entry: '/',
  window: (path) =>
    path === '/'
      ? { title: '组件陈列' }
      : examples.has(path)
        ? { title: path.slice(1) }
        : pageWindow(path),
  loader: (path) => {
    if (path === '/') return list
    const example = examples.get(path)
    return example ? load(example) : pageLoader(path)
  },
})
