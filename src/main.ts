import { startApp } from './app'
import { entryPagePath } from './routes'
import { pageLoader, pageWindow } from './screens'

startApp({ entry: entryPagePath, window: pageWindow, loader: pageLoader })
