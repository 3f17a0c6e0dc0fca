const PREFIX = 'unsent '

/** What is still to be kept of somebody who has logged out is gone with him. */
let visit = 0

/** Keeps what somebody has begun to write at one place, also when the page is loaded again, until it is sent, he logs out or the tab is closed. */
export function unsentText(userId: string, place: string) {
  const name = `${PREFIX}${userId} ${place}`
  const ownVisit = visit
  const read = () => sessionStorage.getItem(name) ?? ''
  const keep = (text: string) => {
    if (ownVisit !== visit) return
    try {
      if (text.trim()) sessionStorage.setItem(name, text)
      else sessionStorage.removeItem(name)
    } catch {
      // The browser has no room left. It still asks before the page is left.
    }
  }
  return { read, keep }
}

/** Of everybody, or of those who were here before somebody else came in. What a visitor has begun is his. */
export function forgetUnsentTexts(ownId?: string) {
  if (ownId === undefined) visit += 1
  const isOwn = (name: string) => ownId !== undefined && [`${PREFIX} `, `${PREFIX}${ownId} `].some((start) => name.startsWith(start))
  for (const name of Object.keys(sessionStorage)) if (name.startsWith(PREFIX) && !isOwn(name)) sessionStorage.removeItem(name)
}
