import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import { threads } from '../conversation/threadRecords'
import { safeLink, safeUrl } from '../input/safeUrl'
import { type Viewer, visibleGroup } from '../permissions'
import { type StoredAlias, users } from '../store/records'
import { findCard, redactCard } from './card'

const EXTERNAL_ALIASES = ['alias_external_link', 'alias_generator']
const IMAGE_ALIASES = ['alias_image', 'alias_square_image']

export function resolveAlias(viewer: Viewer, alias: StoredAlias) {
  const type = alias.type ?? ''
  switch (type) {
    case 'alias_user':
      return { __typename: 'UserAliasHandle', ...alias, user: users.get(alias.url) }
    case 'alias_group':
    case 'group': {
      return { __typename: 'GroupAliasHandle', ...alias, group: visibleGroup(viewer, alias.url) }
    }
    case 'alias_message_thread':
      return { __typename: 'MessageThreadAliasHandle', ...alias, thread: threads.get(alias.url) }
    default:
      return {
        __typename: 'AliasItem',
        ...alias,
        item: [...EXTERNAL_ALIASES, ...IMAGE_ALIASES].includes(type) ? null : redactCard(viewer, findCard(alias.url)),
      }
  }
}

/**
 * The target of a road's stop, which is shown with its own name. The title that was stored with the stop may be a former one, or that of a
 * target that is hidden now.
 */
export const resolveStop = (viewer: Viewer, alias: StoredAlias) => resolveAlias(viewer, { ...alias, title: null })

/** The alias to store, without unsafe URLs. */
export function toStoredAlias({ url, type, title, color, thumb, icon }: AliasItemInput): StoredAlias {
  const storedUrl = type === 'alias_external_link' ? safeLink(url) : IMAGE_ALIASES.includes(type ?? '') ? safeUrl(url) : url
  return { url: storedUrl, type, title, color, thumb: safeUrl(thumb), icon: safeUrl(icon) }
}
