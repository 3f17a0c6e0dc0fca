import { getSessionToken, setSessionToken } from 'qv-core/client/sessionToken'
import { isFramedPath } from 'qv-core/config/urls'

// Runs when another site embeds this page in a frame, with embed/startEmbedHelper.ts on its side. The frame is as high as its content and
// never scrolls itself, so the embedding page is told the content's height.

/** Frame height in px for content that fills the whole window, such as a chapter or a dialog. */
const WINDOW_HEIGHT = 720

/** Nothing secret is sent, so any origin may receive it. */
const postToParent = (message: string | number) => parent.postMessage(String(message), '*')

function reportHeight() {
  const content = document.getElementById('app')!
  const page = document.documentElement
  let hadOverlay = false
  let lastSent = 0

  function updateHeight() {
    const hasOverlay = page.classList.contains('overlay-open')
    const height = Math.ceil(content.getBoundingClientRect().height)
    const next = hasOverlay || Math.abs(height - innerHeight) < 2 ? WINDOW_HEIGHT : height
    if (hasOverlay && !hadOverlay) postToParent('scrollToTop')
    if (next !== lastSent) postToParent(next)
    if (hadOverlay && !hasOverlay) postToParent('revertScroll')
    hadOverlay = hasOverlay
    lastSent = next
  }

  new ResizeObserver(updateHeight).observe(content)
  new MutationObserver(updateHeight).observe(page, { attributeFilter: ['class'] })
}

const TEST_COOKIE = 'neighbour=1; SameSite=Strict'

/**
 * Whether the embedding page is on the same site, and so shares our cookies and storage. A session token from there would log the user in
 * on the whole site, not only in this frame. The test: browsers only accept a strict cookie if both pages are on the same site.
 */
function isSameSiteParent() {
  document.cookie = TEST_COOKIE
  const isSet = document.cookie.includes('neighbour=1')
  document.cookie = `${TEST_COOKIE}; max-age=0`
  return isSet
}

/** Asks the embedding page for the visitor's session token. */
function requestLoginToken() {
  if (getSessionToken() !== null) return
  addEventListener('message', function receiveToken({ source, origin, data }) {
    if (source !== parent || typeof data !== 'string') return
    if (origin !== location.origin && isSameSiteParent()) return
    removeEventListener('message', receiveToken)
    setSessionToken(data)
    location.reload()
  })
  postToParent('getLoginInfo')
}

reportHeight()
// When the session from the embedding page ends, the user is redirected to another path, where the token isn't requested again.
if (isFramedPath(location.pathname)) requestLoginToken()
