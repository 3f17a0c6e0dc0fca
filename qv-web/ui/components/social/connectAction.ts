import { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { includes } from 'qv-core/utilities/objects'

/** Somebody, and what the viewer may do towards him now. */
export interface SocialPerson {
  _id: string
  socialActionsAllowed?: readonly SocialAction[] | null
}

const BUTTON_ACTIONS = [
  ConnectionAction.RequestConnection,
  ConnectionAction.AcceptConnection,
  ConnectionAction.CancelRequestConnection,
  ConnectionAction.Disconnect,
] as const

/** What the button beside a person does: the first of its actions that the server allows. */
export const getConnectAction = ({ socialActionsAllowed }: Pick<SocialPerson, 'socialActionsAllowed'>) =>
  BUTTON_ACTIONS.find((action) => socialActionsAllowed?.includes(action))

const DISCONNECT_ACTIONS: readonly SocialAction[] = [SocialAction.Disconnect, SocialAction.Unfollow]

export const isConnectedOrFollowing = ({ socialActionsAllowed }: Pick<SocialPerson, 'socialActionsAllowed'>) =>
  socialActionsAllowed?.some((action) => includes(action, DISCONNECT_ACTIONS)) ?? false
