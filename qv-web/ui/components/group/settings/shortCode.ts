export const MIN_CODE_LENGTH = 4
export const MAX_CODE_LENGTH = 15
export const WITHOUT_SPACES = /^\S*$/
export const HAS_SPACES = "A code can't have spaces."

/** Why a group can't have the code. `isFree` is undefined until the server has answered. */
export function findCodeProblem(code: string, isFree: boolean | null | undefined) {
  if (isFree === false) return 'Duplicate shortcode found'
  if (!code) return 'Not a valid short code.'
  if (!WITHOUT_SPACES.test(code)) return HAS_SPACES
  return code.length < MIN_CODE_LENGTH ? 'Shortcode must be more than 3 characters.' : undefined
}
