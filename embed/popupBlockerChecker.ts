const warnAboutBlocker = () => alert('Popup Blocker is enabled! Please add this site to your exception list.')

const isOpen = (popup: Window) => popup.innerHeight > 0

/** Warns the user if the browser has blocked a popup. If no window was opened at all, `checkAndFallback` calls the fallback instead. */
export const popupBlockerChecker = {
  check(popup: Window | null) {
    popupBlockerChecker.checkAndFallback(popup, warnAboutBlocker)
  },

  checkAndFallback(popup: Window | null, fallback: () => void) {
    if (!popup) return fallback()
    const warnIfBlocked = () => isOpen(popup) || warnAboutBlocker()
    // Chrome reports the height of a blocked popup only after a moment.
    if (/chrome/i.test(navigator.userAgent)) setTimeout(warnIfBlocked, 200)
    else popup.addEventListener('load', warnIfBlocked)
  },
}
