import { isLeavingPage, leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'

const KEY = 'reloaded'
/** The minimum time between reloads, in ms. A page that fails again right after a reload has another problem. */
const MIN_INTERVAL = 30_000

export const wasJustReloaded = () => Date.now() - Number(sessionStorage.getItem(KEY)) < MIN_INTERVAL

/**
 * Reloads the page if the server responds. A script can fail to load because the network is down or a new release has other files. The
 * browser remembers the failure until the whole page is reloaded.
 */
export async function reloadPage(isWanted: () => boolean) {
  // The device can be online while the server is unreachable.
  const response = await fetch('/', { method: 'HEAD', cache: 'no-store' })
  // A second reload would start again from the beginning.
  if (!response.ok || !isWanted() || isLeavingPage()) return
  sessionStorage.setItem(KEY, String(Date.now()))
  leavePage(() => location.reload())
}
