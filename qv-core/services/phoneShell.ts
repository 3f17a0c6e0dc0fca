interface Bridge {
  isNativePlatform?(): boolean
  getPlatform?(): string
  Plugins?: {
    Keyboard?: { hide(): Promise<void> }
    Browser?: { open(options: BrowserOptions): Promise<void> }
  }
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

export const hideKeyboard = () => shell.Capacitor?.Plugins?.Keyboard?.hide()

/** Shows a page over the app, or in the device's own browser. */
export function openBrowser(options: BrowserOptions) {
  const browser = shell.Capacitor?.Plugins?.Browser
  if (browser && options.windowName !== '_system') browser.open(options)
  else window.open(options.url, options.windowName, 'noopener')
}
