import { getReturnPath, withQuery } from 'qv-core/config/urls'
import { useLocation } from 'react-router'

/** Gives the addresses of pages to come in by, from which the person comes back to where he is, or wanted to be from the beginning. */
export function useAuthLink() {
  const returnTo = getReturnPath(useLocation())
  return (entrance: string, parameters: Record<string, string | null | undefined> = {}) => withQuery(entrance, { ...parameters, returnTo })
}
