interface Bridge {
  isNativePlatform?(): boolean
  getPlatform?(): string
  Plugins?: Plugins
}

interface AppEvents {
  appUrlOpen: { url: string }
  appStateChange: { isActive: boolean }
}

/** Data that the server adds to a push notification. */
export interface PushData {
  /** The id of the notification in the app, and its link. */
  id?: string
  link?: string
}

interface PushEvents {
  registration: unknown
  registrationError: unknown
  pushNotificationReceived: { data?: PushData }
  pushNotificationActionPerformed: { notification: { data?: PushData } }
}

interface Plugins {
  App?: {
    addListener<Name extends keyof AppEvents>(name: Name, listener: (event: AppEvents[Name]) => void): Promise<{ remove(): Promise<void> }>
  }
  Badge?: {
    isSupported(): Promise<{ isSupported: boolean }>
    increase(): Promise<unknown>
    set(options: { count: number }): Promise<unknown>
  }
  Browser?: { open(options: BrowserOptions): Promise<void> }
  /** Provides the device's push token. */
  FCM?: { getToken(): Promise<{ token: string }>; deleteInstance(): Promise<unknown> }
  Keyboard?: { hide(): Promise<void>; setScroll(options: { isDisabled: boolean }): Promise<void> }
  LiveUpdates?: { setConfig(options: object): Promise<void> }
  PushNotifications?: {
    requestPermissions(): Promise<{ receive: string }>
    register(): Promise<void>
    removeAllListeners(): Promise<void>
    addListener<Name extends keyof PushEvents>(name: Name, listener: (event: PushEvents[Name]) => void): Promise<unknown>
  }
  Share?: { share(options: ShareOptions): Promise<{ activityType?: string }> }
  SplashScreen?: { hide(): Promise<void> }
  StatusBar?: { setStyle(options: { style: 'DARK' }): Promise<void>; show(): Promise<void> }
}

export interface ShareOptions {
  title?: string
  text?: string
  url?: string
  /** The title of the share dialog. */
  dialogTitle?: string
}

interface BrowserOptions {
  url: string
  /** "_system" opens the device's default browser. */
  windowName?: string
  toolbarColor?: string
}

// Injected by the phone app's web view; undefined in a browser.
const shell = globalThis as { Capacitor?: Bridge; BuildInfo?: { packageName?: string } }

export const isNativePlatform = () => shell.Capacitor?.isNativePlatform?.() ?? false

export const getPlatform = () => shell.Capacitor?.getPlatform?.() ?? 'web'

/** The phone app's package name. Several apps contain the same client. */
export const getPackageName = () => (isNativePlatform() ? shell.BuildInfo?.packageName : undefined)

/** The plugins of the phone app. Each may be missing, and in a browser all are. */
export const shellPlugins = (): Plugins => (isNativePlatform() && shell.Capacitor?.Plugins) || {}

export const hideKeyboard = () => shellPlugins().Keyboard?.hide()

/** Listens to an event of the phone app. Returns a function that stops it. */
export function onAppEvent<Name extends keyof AppEvents>(name: Name, listener: (event: AppEvents[Name]) => void) {
  const registration = shellPlugins().App?.addListener(name, listener)
  return async () => {
    await (await registration)?.remove()
  }
}

/** Opens a page in the in-app browser, or in the device's default browser. */
export function openBrowser(options: BrowserOptions) {
  const browser = shellPlugins().Browser
  if (browser && options.windowName !== '_system') browser.open(options)
  else window.open(options.url, options.windowName, 'noopener')
}
