const KEY = 'reloaded'
/** A page that fails again right after it was loaded has another trouble. */
const PAUSE = 30_000

async function reload(isWanted: () => boolean) {
  if (Date.now() - Number(sessionStorage.getItem(KEY)) < PAUSE) return
  // The device may have a network that leads nowhere.
  const reply = await fetch('/', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined)
  if (!reply?.ok || !isWanted()) return
  sessionStorage.setItem(KEY, String(Date.now()))
  location.reload()
}

/**
 * Loads the page anew as soon as the server answers. A browser remembers that a file was missing, because the network
 * was cut or a new release has other files, until the whole page is loaded again. Gives the way to stop waiting.
 */
export function reloadWhenPossible() {
  let isWaiting = true
  const attempt = () => reload(() => isWaiting)
  addEventListener('online', attempt)
  attempt()
  return () => {
    isWaiting = false
    removeEventListener('online', attempt)
  }
}
