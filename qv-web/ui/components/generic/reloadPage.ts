import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'

const KEY = 'reloaded'
/** A page that fails again right after it was loaded has another trouble. */
const MIN_INTERVAL = 30_000

export const wasJustReloaded = () => Date.now() - Number(sessionStorage.getItem(KEY)) < MIN_INTERVAL

/**
 * Loads the page anew when the server answers. A browser remembers that a file was missing, because the network was cut
 * or a new release has other files, until the whole page is loaded again.
 */
export async function reloadPage(isWanted: () => boolean) {
  // The device may have a network that leads nowhere.
  const reply = await fetch('/', { method: 'HEAD', cache: 'no-store' })
  if (!reply.ok || !isWanted()) return
  sessionStorage.setItem(KEY, String(Date.now()))
  leavePage(() => location.reload())
}
