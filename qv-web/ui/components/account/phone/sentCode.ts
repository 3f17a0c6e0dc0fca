import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'

/** How long the server accepts a code, in ms. */
const CODE_LIFETIME = 10 * 60_000

// Phones may unload the page while the user reads the SMS. The phone number is stored, so that the reloaded page asks for the code
// instead of starting with the number again.

const storage = () => userSessionStorage('', 'code')

export const rememberSentCode = (phone: string) => storage().write(JSON.stringify({ phone, page: location.pathname, sent: Date.now() }))

/** The number to which a code was recently sent from this page. */
export function phoneWithSentCode(): string | undefined {
  const { phone, page, sent } = JSON.parse(storage().read() || '{}')
  return page === location.pathname && sent > Date.now() - CODE_LIFETIME ? phone : undefined
}

export const forgetSentCode = () => storage().write('')
