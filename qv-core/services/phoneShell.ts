interface Bridge {
  isNativePlatform?(): boolean
  getPlatform?(): string
  Plugins?: Plugins
}

interface AppEvents {
  appUrlOpen: { url: string }
  appStateChange: { isActive: boolean }
}

/** What the server sends along with a push message. */
export interface PushData {
  /** The notification that it tells of, and its link. */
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
  /** The device's address for push messages. */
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
  /** The title of the list of apps. */
  dialogTitle?: string
}

interface BrowserOptions {
  url: string
  /** "_system" leaves the app for the device's own browser. */
  windowName?: string
  toolbarColor?: string
}

// The phone shell puts these into its web view; a browser has neither.
const shell = globalThis as { Capacitor?: Bridge; BuildInfo?: { packageName?: string } }

export const isNativePlatform = () => shell.Capacitor?.isNativePlatform?.() ?? false

export const getPlatform = () => shell.Capacitor?.getPlatform?.() ?? 'web'

/** The phone app's package name; several apps carry the same client. */
export const getPackageName = () => (isNativePlatform() ? shell.BuildInfo?.packageName : undefined)

/** What the shell offers; each plugin is absent in a browser and in a shell that lacks it. */
export const shellPlugins = (): Plugins => (isNativePlatform() && shell.Capacitor?.Plugins) || {}

export const hideKeyboard = () => shellPlugins().Keyboard?.hide()

/** Calls back at an event of the app until the returned function is called. */
export function onAppEvent<Name extends keyof AppEvents>(name: Name, listener: (event: AppEvents[Name]) => void) {
  const registration = shellPlugins().App?.addListener(name, listener)
  return async () => {
    await (await registration)?.remove()
  }
}

/** Shows a page over the app, or in the device's own browser. */
export function openBrowser(options: BrowserOptions) {
  const browser = shellPlugins().Browser
  if (browser && options.windowName !== '_system') browser.open(options)
  else window.open(options.url, options.windowName, 'noopener')
}
