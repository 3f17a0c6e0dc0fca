import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { ThreadUser } from './threadLook'

// What the messages open of other features. Each becomes a lazy import as soon as it is there.

export const ProfileQuickView = notBuiltYet<{ user?: ThreadUser; group?: MessageThreadFragment['group'] }>('Profile')
export const ClaimAccount = notBuiltYet('Claim Account')
