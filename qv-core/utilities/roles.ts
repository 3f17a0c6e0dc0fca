// Roles in a group or on a card.
export const ROLE_ADMIN = 'admin'
export const ROLE_MANAGE = 'manage'
export const ROLE_ANSWER = 'answer'
export const ROLE_VOTE = 'vote'
export const ROLE_VIEW = 'view'
export const ROLE_NONE = 'none'
export const ROLE_SPEAKER = 'speaker'

export const VIEW_PERMISSION_PUBLIC = 'public'
export const VIEW_PERMISSION_PRIVATE = 'private'
export const VIEW_PERMISSION_SECRET = 'secret'
export const VIEW_PERMISSION_UNSET = 'unset'
