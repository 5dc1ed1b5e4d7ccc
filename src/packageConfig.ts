import { entryPagePath, routeTable } from './routes'

/** Window settings for a native package. The runtime does not read them. */
export const appWindowConfig = {
  name: 'Tolmara',
  pages: routeTable.map((route) => route.path.slice(1)),
  entryPagePath: entryPagePath.slice(1),
  window: {
    navigationBarTitleText: 'Kelvane收转运',
    navigationBarTextStyle: 'black',
    navigationBarBackgroundColor: '#FFFFFF',
  },
  tabBar: {
    color: '#000000',
    selectedColor: '#000000',
    borderStyle: 'white',
    backgroundColor: '#ffffff',
    list: [],
  },
  networkTimeout: { request: 60000, connectSocket: 60000, uploadFile: 60000, downloadFile: 60000 },
} as const

export const packageManifest = {
  name: 'Tolmara',
  version: { name: '1.2.9', code: 129 },
  platforms: ['Android', 'iPhone', 'iPad'],
  orientation: 'portrait-primary',
  darkMode: false,
  modules: {
    Barcode: {},
    Maps: { coordType: 'gcj02' },
    Bluetooth: {},
    Geolocation: {},
    Camera: {},
    Webview: {},
    NativePageRendering: {},
  },
  /** The map provider's app keys are build settings, one for each system. */
  providers: { location: ['amap', 'system'], maps: ['amap'] },
  /** Neither advertising nor native plug-ins. */
  advertising: [],
  nativePlugins: [],
  android: {
    architectures: ['armeabi-v7a', 'arm64-v8a', 'x86'],
    minSdkVersion: 21,
    targetSdkVersion: 33,
    urlSchemes: [],
    recordsMp3: true,
    splashScreen: 'default',
    features: ['android.hardware.camera', 'android.hardware.camera.autofocus'],
    permissions: [
      'INTERNET',
      'CHANGE_NETWORK_STATE',
      'MOUNT_UNMOUNT_FILESYSTEMS',
      'VIBRATE',
      'READ_LOGS',
      'ACCESS_WIFI_STATE',
      'ACCESS_NETWORK_STATE',
      'CAMERA',
      'GET_ACCOUNTS',
      'READ_PHONE_STATE',
      'CHANGE_WIFI_STATE',
      'WAKE_LOCK',
      'FLASHLIGHT',
      'WRITE_SETTINGS',
      'ACCESS_COARSE_LOCATION',
      'ACCESS_FINE_LOCATION',
      'ACCESS_BACKGROUND_LOCATION',
      'READ_EXTERNAL_STORAGE',
      'MANAGE_EXTERNAL_STORAGE',
      'CALL_PHONE',
      'WRITE_EXTERNAL_STORAGE',
      'READ_MEDIA_IMAGES',
      'READ_MEDIA_VIDEO',
      // The printer and the scale need these from Android 12 on.
      'BLUETOOTH_SCAN',
      'BLUETOOTH_CONNECT',
    ].map((name) => `android.permission.${name}`),
  },
  ios: {
    devices: 'universal',
    /** Plain HTTP only to the hosts of these settings; everything else needs a certificate. */
    plainHttpHostsOf: ['baseFyUrl', 'weighUrl'],
    queriedSchemes: ['app'],
    urlSchemes: ['app'],
    webView: 'WKWebview',
    inlineMedia: true,
    swipeBack: 'close',
  },
  webView: {
    allowedNavigation: ['app://webview/callback'],
    /** The system user agent with the runtime's marker appended. */
    userAgent: 'system',
  },
  readsDeviceInfoAtStart: false,
  splashScreen: { alwaysShowBeforeRender: true, autoclose: false, waiting: true, delay: 0 },
  statusBar: { immersed: 'supportedDevice', style: 'dark', background: '#FFFFFF' },
} as const

/** The manifest for installing the app from a browser. */
export const webManifest = {
  name: packageManifest.name,
  short_name: packageManifest.name,
  start_url: '/',
  display: 'standalone',
  orientation: packageManifest.orientation,
  background_color: packageManifest.statusBar.background,
  theme_color: packageManifest.statusBar.background,
  lang: 'zh-CN',
  icons: [
    { src: '/static/logo.svg', sizes: 'any', type: 'image/svg+xml', purpose: 'any maskable' },
  ],
}

/** The page table for a native package. The runtime reads `routes.ts` instead. */
export const pagesConfig = {
  easycom: { '^u-(.*)': 'vant/es/$1' },
  pages: routeTable.map((route) => ({ path: route.path.slice(1), style: route.window })),
  tabBar: appWindowConfig.tabBar,
  globalStyle: appWindowConfig.window,
  condition: { current: 0, list: [{ name: '', path: '', query: '' }] },
  onReachBottomDistance: 50,
}
