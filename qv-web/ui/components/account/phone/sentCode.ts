const KEY = 'codeSent'
/** How long the server accepts a code, in ms. */
const CODE_LIFETIME = 10 * 60_000

// Phones may unload the page while the user reads the SMS. The phone number is stored, so that the reloaded page asks for the code
// instead of starting with the number again.

export function rememberSentCode(phone: string) {
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ phone, page: location.pathname, sent: Date.now() }))
  } catch {
    // Storage is full or blocked: the user has to request another code.
  }
}

/** The number to which a code was recently sent from this page. */
export function phoneWithSentCode(): string | undefined {
  const { phone, page, sent } = JSON.parse(sessionStorage.getItem(KEY) ?? '{}')
  return page === location.pathname && sent > Date.now() - CODE_LIFETIME ? phone : undefined
}

export const forgetSentCode = () => sessionStorage.removeItem(KEY)
