import type { ApolloClient, ErrorLike } from '@apollo/client'
import type { CurrentUser } from 'qv-core/client/currentUser'

/** What every page is given. Parameters and the address it takes from the router. */
export interface PageProps {
  client: ApolloClient
  token: string | null
  loggedInUser: CurrentUser | null
  userDataState: { loading: boolean; error?: ErrorLike; retry(): unknown }
}
