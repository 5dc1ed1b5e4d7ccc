import { hideLoading, showDialog, showLoading, showToast } from './notices'
import { navigateBack, openPage, type PageAddress, relaunch, replacePage } from './pages'

/** Short notices, as `$modal` on every page. */
export const modal = {
  msg: (text: string) => showToast(text),
  msgError: (text: string) => showToast(text, { icon: 'error' }),
  msgSuccess: (text: string) => showToast(text, { icon: 'success' }),
  showToast: (text: string) => showToast(text),
  loading: (text?: string) => void showLoading(text),
  closeLoading: () => hideLoading(),
  /** Resolves on confirm and never settles on cancel. Inside a locked submit use `showConfirm`. */
  confirm: (text: string) =>
    new Promise<void>((resolve) => {
      void showDialog({ text }).then((outcome) => outcome.confirm && resolve())
    }),
}

/** Page navigation by address, as `$tab` on every page. */
export const tab = {
  navigateTo: (url: string) => openPage(url as PageAddress),
  redirectTo: (url: string) => replacePage(url as PageAddress),
  reLaunch: (url: string) => relaunch(url as PageAddress),
  switchTab: (url: string) => relaunch(url as PageAddress),
  navigateBack: () => navigateBack(),
}
