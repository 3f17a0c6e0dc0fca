import { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'

interface ConnectionAnswers {
  isConnected?: boolean
  /** What the button does, and whether there is one beside it that declines. */
  action?: ConnectionAction
  canReject?: boolean
}

/** What can be answered to somebody who wants to connect, by what the server allows now. */
export function getConnectionAnswers(allowed: readonly SocialAction[]): ConnectionAnswers {
  if (allowed.includes(SocialAction.Disconnect)) return { isConnected: true }
  const { RequestConnection, CancelRequestConnection, AcceptConnection } = ConnectionAction
  const action = [RequestConnection, CancelRequestConnection, AcceptConnection].find((answer) => allowed.includes(answer))
  return { action, canReject: action === AcceptConnection && allowed.includes(SocialAction.RejectConnection) }
}
