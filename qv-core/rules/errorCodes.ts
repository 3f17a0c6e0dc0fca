/** Errors that the client handles specially. All others only have a message. */
export type ErrorCode = 'EMAIL_TAKEN' | 'PHONE_TAKEN' | 'WRONG_CODE' | 'LOGIN_NEEDED' | 'IDENTITY_NEEDED'
