import { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'

interface ConnectionResponses {
  isConnected?: boolean
  /** The action of the main button. */
  action?: ConnectionAction
  /** Whether a second button rejects the request. */
  canReject?: boolean
}

/** The possible responses to a connection request, derived from what the server allows. */
export function getConnectionResponses(allowed: readonly SocialAction[]): ConnectionResponses {
  if (allowed.includes(SocialAction.Disconnect)) return { isConnected: true }
  const { RequestConnection, CancelRequestConnection, AcceptConnection } = ConnectionAction
  const action = [RequestConnection, CancelRequestConnection, AcceptConnection].find((each) => allowed.includes(each))
  return { action, canReject: action === AcceptConnection && allowed.includes(SocialAction.RejectConnection) }
}
