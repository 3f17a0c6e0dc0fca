import type { ApolloClient, ErrorLike } from '@apollo/client'
import type { CurrentUser } from 'qv-core/client/currentUser'

/** The props of every page. Pages read parameters and the URL from the router. */
export interface PageProps {
  client: ApolloClient
  token: string | null
  loggedInUser: CurrentUser | null
  userDataState: { loading: boolean; error?: ErrorLike; retry(): unknown }
}
