import { getSessionToken, setSessionToken } from 'qv-core/client/sessionToken'

// Another site shows this page in a frame, with embed/startEmbedHelper.ts on its side. Such a frame is as high as its
// content and never scrolls itself, so the page around it is told how high that is.

/** What stands on the whole window, as a chapter or a dialog does, gets a window of this height. */
const WINDOW_HEIGHT = 720

/** What the other side hears is no secret. */
const tell = (message: string | number) => parent.postMessage(String(message), '*')

function followHeight() {
  const content = document.getElementById('app')!
  const page = document.documentElement
  let hadOverlay = false
  let told = 0

  function tellHeight() {
    const hasOverlay = page.classList.contains('overlay-open')
    const height = Math.ceil(content.getBoundingClientRect().height)
    const next = hasOverlay || Math.abs(height - innerHeight) < 2 ? WINDOW_HEIGHT : height
    if (hasOverlay && !hadOverlay) tell('scrollToTop')
    if (next !== told) tell(next)
    if (hadOverlay && !hasOverlay) tell('revertScroll')
    hadOverlay = hasOverlay
    told = next
  }

  new ResizeObserver(tellHeight).observe(content)
  new MutationObserver(tellHeight).observe(page, { attributeFilter: ['class'] })
}

/** The page around may know the visitor's login. */
function askForLogin() {
  if (getSessionToken() !== null) return
  addEventListener('message', function take({ source, data }) {
    if (source !== parent || typeof data !== 'string') return
    removeEventListener('message', take)
    setSessionToken(data)
    location.reload()
  })
  tell('getLoginInfo')
}

followHeight()
// A login that has ended leads to another page, which doesn't ask again.
if (location.pathname.startsWith('/library/')) askForLogin()
