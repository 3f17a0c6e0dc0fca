import { getReturnPath, withQuery } from 'qv-core/config/urls'
import { useLocation } from 'react-router'

/** Builds links to the login and sign-up pages that return the person to the current page, or to the page they originally wanted. */
export function useAuthLink() {
  const returnTo = getReturnPath(useLocation())
  return (path: string, parameters: Record<string, string | null | undefined> = {}) => withQuery(path, { ...parameters, returnTo })
}
