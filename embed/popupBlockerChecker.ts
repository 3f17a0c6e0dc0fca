const warnAboutBlocker = () => alert('Popup Blocker is enabled! Please add this site to your exception list.')

const isOpen = (popup: Window) => popup.innerHeight > 0

/** Says so when the browser refused a window. */
export const popupBlockerChecker = {
  check(popup: Window | null) {
    popupBlockerChecker.checkAndFallback(popup, warnAboutBlocker)
  },

  checkAndFallback(popup: Window | null, fallback: () => void) {
    if (!popup) return fallback()
    const look = () => isOpen(popup) || warnAboutBlocker()
    // Chrome tells the height of a refused window only after a moment.
    if (/chrome/i.test(navigator.userAgent)) setTimeout(look, 200)
    else popup.addEventListener('load', look)
  },
}
