import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'

const KEY = 'reloaded'
/** The minimum time between reloads, in ms. A page that fails again right after a reload has another problem. */
const MIN_INTERVAL = 30_000

export const wasJustReloaded = () => Date.now() - Number(sessionStorage.getItem(KEY)) < MIN_INTERVAL

/**
 * Reloads the page once the server responds. When a script failed to load, because the network was down or a new release has other files,
 * the browser remembers that until the whole page is reloaded.
 */
export async function reloadPage(isWanted: () => boolean) {
  // The device may be online without a connection to the server.
  const reply = await fetch('/', { method: 'HEAD', cache: 'no-store' })
  if (!reply.ok || !isWanted()) return
  sessionStorage.setItem(KEY, String(Date.now()))
  leavePage(() => location.reload())
}
