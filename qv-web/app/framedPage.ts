import { getSessionToken, setSessionToken } from 'qv-core/client/sessionToken'
import { isFramedPath } from 'qv-core/config/urls'

// Another site shows this page in a frame, with embed/startEmbedHelper.ts on its side. Such a frame is as high as its
// content and never scrolls itself, so the page around it is told how high that is.

/** What stands on the whole window, as a chapter or a dialog does, gets a window of this height. */
const WINDOW_HEIGHT = 720

/** What the other side hears is no secret. */
const postToParent = (message: string | number) => parent.postMessage(String(message), '*')

function reportHeight() {
  const content = document.getElementById('app')!
  const page = document.documentElement
  let hadOverlay = false
  let told = 0

  function tellHeight() {
    const hasOverlay = page.classList.contains('overlay-open')
    const height = Math.ceil(content.getBoundingClientRect().height)
    const next = hasOverlay || Math.abs(height - innerHeight) < 2 ? WINDOW_HEIGHT : height
    if (hasOverlay && !hadOverlay) postToParent('scrollToTop')
    if (next !== told) postToParent(next)
    if (hadOverlay && !hasOverlay) postToParent('revertScroll')
    hadOverlay = hasOverlay
    told = next
  }

  new ResizeObserver(tellHeight).observe(content)
  new MutationObserver(tellHeight).observe(page, { attributeFilter: ['class'] })
}

const TEST_COOKIE = 'neighbour=1; SameSite=Strict'

/**
 * Whether the page around shares with us what the browser keeps, as that of a neighbouring host does: there a login that it
 * hands over would hold for our whole site. Only such a page lets us set a strict cookie.
 */
function isSameSiteParent() {
  document.cookie = TEST_COOKIE
  const isSet = document.cookie.includes('neighbour=1')
  document.cookie = `${TEST_COOKIE}; max-age=0`
  return isSet
}

/** The page around may know the visitor's login. */
function requestLoginToken() {
  if (getSessionToken() !== null) return
  addEventListener('message', function take({ source, origin, data }) {
    if (source !== parent || typeof data !== 'string') return
    if (origin !== location.origin && isSameSiteParent()) return
    removeEventListener('message', take)
    setSessionToken(data)
    location.reload()
  })
  postToParent('getLoginInfo')
}

reportHeight()
// A login that has ended leads to another page, which doesn't ask again.
if (isFramedPath(location.pathname)) requestLoginToken()
