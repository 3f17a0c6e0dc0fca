import { popupBlockerChecker } from './popupBlockerChecker'

// Embeds a library in a page of another site. Does what only the embedding page can do for the iframe: set its height, scroll and navigate.
// The counterpart in the iframe is `qv-web/app/framedPage.ts`.

interface HelperOptions {
  /** The origin of the library and the login page, from which this script was loaded. */
  service: string
  /** Opens the login page and links in a popup, instead of leaving the embedding page. */
  usePopup?: boolean
  /** For developing the embed script: opens links in a new window and logs messages to the console. */
  isLocal?: boolean
}

const CONTAINER = 'stackwren_home'
const BOTTOM_MARGIN = 80
const LOGIN_GREETING = 'stackwren--login--'
const LOGIN_TOKEN = '--stackwren--logintoken--'

/** The first value of a query parameter, or undefined if it is missing, empty or invalid. */
export function getURLParameter(name: string, query: string): string | undefined {
  const [, value] = new RegExp(`[?&]${name}=([^&;]+)`).exec(query) ?? []
  try {
    return value && decodeURIComponent(value.replaceAll('+', ' '))
  } catch {
    return undefined
  }
}

const getParameter = (name: string) => {
  const value = getURLParameter(name, location.search)
  return value === 'undefined' ? undefined : value
}

/** Reads the session token from the URL and removes it there, so that it isn't copied or shared. */
function takeLoginToken() {
  const token = getURLParameter('lt', location.search)
  if (token === undefined) return undefined
  const query = location.search.replace(/([?&])lt=[^&;]*[&;]?/, '$1').replace(/[?&]$/, '')
  history.replaceState(history.state, '', location.pathname + query + location.hash)
  return token
}

export function startEmbedHelper({ service, usePopup = false, isLocal = false }: HelperOptions) {
  const log = (...values: unknown[]) => isLocal && console.log(...values)

  function goTo(url: string) {
    if (!isLocal && !usePopup) return location.assign(url)
    const popup = open(url)
    if (isLocal) popupBlockerChecker.checkAndFallback(popup, () => location.assign(url))
    else popupBlockerChecker.check(popup)
  }

  return {
    init(libraryUrl: string) {
      const container = document.getElementById(CONTAINER)
      if (!container) return console.error(`The library needs an element with the id "${CONTAINER}".`)
      const loginToken = takeLoginToken()
      const requestedLibrary = getParameter('swk_feed_url')
      const card = getParameter('cc')
      const query = new URLSearchParams({ ...(card && { cc: card }), parentUrl: location.href.split('?')[0] })
      const frame = document.createElement('iframe')
      // The library in the URL must be a plain name, so that a link can't load any other page.
      const library = requestedLibrary && /^[\p{L}\p{N}_-]+$/u.test(requestedLibrary) ? requestedLibrary : libraryUrl
      frame.src = `${service}/library/${encodeURIComponent(library)}?${query}`
      frame.title = 'Library'
      frame.style.cssText = 'width: 100%; border: 0; overflow: hidden'
      frame.setAttribute('scrolling', 'no')
      container.append(frame)

      const send = (text: string) => frame.contentWindow?.postMessage(text, service)
      const topOf = () => container.getBoundingClientRect().top + scrollY
      const scroll = (top: number) =>
        scrollTo({ top, behavior: /iPod|iPhone|iPad|Android/.test(navigator.userAgent) ? 'instant' : 'smooth' })
      let scrollYBeforeScrollToTop = isLocal ? topOf() : 0
      let popup: Window | null = null

      function openLogin(message: string) {
        const [, fragment] = message.split('navigateToLogin---')
        const returnUrl = fragment === undefined ? location.href : location.href.split('#')[0]
        const login = `${service}/login?redirect=${returnUrl}`
        if (!usePopup) return location.assign(fragment === undefined ? login : `${login}#${fragment}`)
        popup = open(login)
        setTimeout(() => popup?.postMessage(LOGIN_GREETING, service), 1000)
        popupBlockerChecker.check(popup)
      }

      function reroute(message: string) {
        const url = message.replace('rerouteTo---', '')
        log(url)
        if (message.includes('rerouteTo---') && /^https?:\/\//i.test(url)) goTo(url)
      }

      function resize(message: string) {
        const height = Number.parseInt(message, 10)
        if (Number.isNaN(height)) return
        if (isLocal) frame.style.height = `${height + BOTTOM_MARGIN}px`
        else frame.height = `${height + BOTTOM_MARGIN}px`
      }

      function handleMessage(message: string) {
        log('MESSAGE', message)
        if (message === 'scrollToTop') {
          scrollYBeforeScrollToTop = scrollY
          scroll(topOf())
        } else if (message === 'revertScroll') {
          if (scrollYBeforeScrollToTop) scroll(scrollYBeforeScrollToTop)
          scrollYBeforeScrollToTop = 0
        } else if (message.includes('navigateToLogin')) openLogin(message)
        else if (message.includes('rerouteTo')) reroute(message)
        else if (message === 'getLoginInfo') loginToken && send(loginToken)
        else resize(message)
      }

      // Any window can send messages, so only accept those of our own iframe and login popup.
      addEventListener('message', ({ origin, source, data }) => {
        if (origin !== service || typeof data !== 'string') return
        if (source === frame.contentWindow) handleMessage(data)
        else if (popup && source === popup && data.includes(LOGIN_TOKEN)) {
          popup.close()
          send(data.replace(LOGIN_TOKEN, ''))
        }
      })
    },
  }
}

declare global {
  var StackwrenEmbedHelper: ReturnType<typeof startEmbedHelper> | undefined
}

export const scriptOrigin = () => new URL((document.currentScript as HTMLScriptElement).src).origin
