import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import { threads } from '../conversation/thread'
import { type StoredAlias, users } from '../records'
import { foundGroup, type Viewer } from '../rights'
import { safeAddress, safeLink } from '../safeAddress'
import { cardFor, findCard } from './card'

const OUTSIDE_ALIASES = ['alias_external_link', 'alias_generator']
const IMAGE_ALIASES = ['alias_image', 'alias_square_image']

/** What an alias points at, as the viewer may see it. */
export function resolveAlias(viewer: Viewer, alias: StoredAlias) {
  const type = alias.type ?? ''
  switch (type) {
    case 'alias_user':
      return { __typename: 'UserAliasHandle', ...alias, user: users.get(alias.url) }
    case 'alias_group':
    case 'group': {
      return { __typename: 'GroupAliasHandle', ...alias, group: foundGroup(viewer, alias.url) }
    }
    case 'alias_message_thread':
      return { __typename: 'MessageThreadAliasHandle', ...alias, thread: threads.get(alias.url) }
    default:
      return {
        __typename: 'AliasItem',
        ...alias,
        item: [...OUTSIDE_ALIASES, ...IMAGE_ALIASES].includes(type) ? null : cardFor(viewer, findCard(alias.url)),
      }
  }
}

/** An alias as it is stored: its addresses lead nowhere but to pages and pictures. */
export function storedAlias({ url, type, title, color, thumb, icon }: AliasItemInput): StoredAlias {
  const address = type === 'alias_external_link' ? safeLink(url) : IMAGE_ALIASES.includes(type ?? '') ? safeAddress(url) : url
  return { url: address, type, title, color, thumb: safeAddress(thumb), icon: safeAddress(icon) }
}
