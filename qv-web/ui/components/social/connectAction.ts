import { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { includes } from 'qv-core/utilities/objects'

/** A person, with the viewer's currently allowed actions. */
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

/** The action of the button beside a person: the first one that the server allows. */
export const getConnectAction = ({ socialActionsAllowed }: Pick<SocialPerson, 'socialActionsAllowed'>) =>
  BUTTON_ACTIONS.find((action) => socialActionsAllowed?.includes(action))

const DISCONNECT_ACTIONS: readonly SocialAction[] = [SocialAction.Disconnect, SocialAction.Unfollow]

export const isConnectedOrFollowing = ({ socialActionsAllowed }: Pick<SocialPerson, 'socialActionsAllowed'>) =>
  socialActionsAllowed?.some((action) => includes(action, DISCONNECT_ACTIONS)) ?? false
