const KEY = 'codeSent'
/** As long as the server takes the code. */
const CODE_LIFETIME = 10 * 60_000

// A phone may drop the page while its owner reads the message: the boxes for the code are there again when he comes back.

export function rememberSentCode(phone: string) {
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ phone, page: location.pathname, sent: Date.now() }))
  } catch {
    // Without room he asks for another.
  }
}

/** The number to which a code was just sent from this page. */
export function phoneWithSentCode(): string | undefined {
  const { phone, page, sent } = JSON.parse(sessionStorage.getItem(KEY) ?? '{}')
  return page === location.pathname && sent > Date.now() - CODE_LIFETIME ? phone : undefined
}

export const forgetSentCode = () => sessionStorage.removeItem(KEY)
