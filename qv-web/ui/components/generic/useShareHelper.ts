import { logger } from 'qv-core/services/logger'
import { getPlatform, isNativePlatform, shellPlugins } from 'qv-core/services/phoneShell'
import { useCopyToClipboard } from '../../dsc/input/useCopyToClipboard'

const log = logger('Share')

function isDesktopSafari() {
  const { userAgent, vendor } = navigator
  return /safari/i.test(userAgent) && /apple computer/i.test(vendor) && !/mobi|android/i.test(userAgent)
}

/** Whether the device has a share dialog. */
const canShare = () => (isNativePlatform() ? Boolean(shellPlugins().Share) : 'canShare' in navigator)

/**
 * Resolves to false if the browser forbids sharing, as in a frame on another site. Closing the dialog counts as shared: the user doesn't
 * want a copy either.
 */
async function shareWithApp(url: string, text: string, title: string) {
  const message = text || title
  const content = getPlatform() === 'ios' ? { text: `${message} ${url}` } : { url: url || undefined, text: message || undefined }
  const options = { title, ...content }
  try {
    const shell = shellPlugins().Share
    const result = shell ? await shell.share({ ...options, dialogTitle: 'Pick an app' }) : await navigator.share(options)
    log.info(`Shared to app: ${result?.activityType ?? ''}`)
    return true
  } catch (error) {
    const { name, message } = error as Error
    log.warn(`Failed with message: ${message}`)
    return name !== 'NotAllowedError'
  }
}

/** Shares a link or text with the device's share dialog. If that isn't possible, copies it and shows `message`. */
export function useShareHelper() {
  const copyToClipboard = useCopyToClipboard()

  async function handleShareLink(url = '', text = '', title = '', message?: string) {
    if (canShare()) {
      if (await shareWithApp(url, text, title)) return
    } else if ('share' in navigator && !isDesktopSafari()) {
      try {
        await navigator.share({ url })
        log.debug('Successfully shared. ', message)
        return
      } catch {
        log.warn('Sharing failed... Copying link to clipboard')
      }
    }
    await copyToClipboard(url || text || title, message)
  }
  return { canShare: canShare(), handleShareLink }
}
