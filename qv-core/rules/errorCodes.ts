/** The refusals that a screen does something about. Every other is its sentence alone. */
export type ErrorCode = 'EMAIL_TAKEN' | 'PHONE_TAKEN' | 'WRONG_CODE' | 'LOGIN_NEEDED'
