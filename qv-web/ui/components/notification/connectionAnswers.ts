import { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'

interface ConnectionAnswers {
  isConnected?: boolean
  /** The button's action, and whether a second button declines. */
  action?: ConnectionAction
  canReject?: boolean
}

/** The possible responses to a connection request, derived from what the server allows. */
export function getConnectionAnswers(allowed: readonly SocialAction[]): ConnectionAnswers {
  if (allowed.includes(SocialAction.Disconnect)) return { isConnected: true }
  const { RequestConnection, CancelRequestConnection, AcceptConnection } = ConnectionAction
  const action = [RequestConnection, CancelRequestConnection, AcceptConnection].find((answer) => allowed.includes(answer))
  return { action, canReject: action === AcceptConnection && allowed.includes(SocialAction.RejectConnection) }
}
