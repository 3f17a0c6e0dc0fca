import { getQueryParam, withQuery } from 'qv-core/config/addresses'
import { useLocation } from 'react-router'

/** The pages on which somebody only wants to come in. */
const ENTRANCES = /^\/(login|join|signup|signup-group|add-group|reset|claim|verify-email)(\/|$)/

/** Gives the addresses of such pages, from which the person comes back to where he is, or wanted to be from the beginning. */
export function useWayBack() {
  const { pathname, search } = useLocation()
  const returnTo = ENTRANCES.test(pathname) ? getQueryParam('returnTo', search) : pathname + search
  return (entrance: string, parameters: Record<string, string | null | undefined> = {}) => withQuery(entrance, { ...parameters, returnTo })
}
