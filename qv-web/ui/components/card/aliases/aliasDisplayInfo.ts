import type { TFunction } from 'i18next'
import type { RainbowRoadAliasFragment } from 'qv-core/graphql/card/generated/fragments'
import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import type { SideMenuFragment } from 'qv-core/graphql/user/generated/fragments'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { getDisplayReferenceTypes, getReferenceHeaderItems, type ReferenceHeaderItem } from '../cardReference'
import type { ContentCard } from '../contentCard'
import { getPostTypeLabel } from '../postTypeLabel'

type SideMenuAlias = NonNullable<NonNullable<SideMenuFragment['quickLinks']>[number]['aliases']>[number]
type Alias = SideMenuAlias | RainbowRoadAliasFragment
type AliasOf<Kind extends Alias['__typename']> = Extract<Alias, { __typename: Kind }>

type SideMenuItem = NonNullable<Extract<SideMenuAlias, { __typename: 'AliasItem' }>['item']>

export interface AliasDisplayInfo {
  to: string
  /** Empty for people without a photo, who are shown by their initials. */
  picture: string
  alt: string
  title: string
  description: string
  /** The type of the target, as text. */
  type: string
  /** Where a card was posted, and its author. */
  reference?: ReferenceHeaderItem[]
  author?: string
}

const display = (to: string, picture: string, title: string, description: string | null | undefined, type: string): AliasDisplayInfo => ({
  to,
  picture,
  alt: title,
  title,
  description: description ?? '',
  type,
})

function displayUser({ user, type }: AliasOf<'UserAliasHandle'>, t: TFunction) {
  const { full_name: name, picture, short_bio } = user?.profile ?? {}
  if (!user?._id || !name) return false
  const defaultPicture = type === 'group' ? getDefaultCoverImage(name) : ''
  return display(`/u/${user._id}`, picture || defaultPicture, name, short_bio, t('common:global.nouns.profile', 'Profile'))
}

function displayGroup({ group }: AliasOf<'GroupAliasHandle'>, t: TFunction) {
  const { full_name: name, picture, short_bio } = group?.profile ?? {}
  if (!group?._id || !name) return false
  return display(`/g/${group._id}`, picture || getDefaultCoverImage(name), name, short_bio, t('common:global.nouns.group', 'Group'))
}

function displayThread({ thread, url, thumb }: AliasOf<'MessageThreadAliasHandle'>, viewerId: string | undefined) {
  if (!thread || !url) return false
  const { group, participants } = thread
  const other = participants?.find(({ user }) => user?._id !== viewerId)?.user?.profile
  const isDirect = !group && participants?.length === 2
  const picture = isDirect ? other?.picture || '' : thumb || group?.profile?.picture || getDefaultCoverImage(url)
  return display(`/messages/${url}`, picture, thread.displayName || other?.full_name || 'Message', '', 'message')
}

function displayCard({ item, type, url }: AliasOf<'AliasItem'>, t: TFunction) {
  if (!item) return false
  // The side menu's query loads fewer fields than a list of cards.
  const card = item as Partial<ContentCard>
  const { title, body, description, media, reference } = card
  const book = (item as SideMenuItem).reference?.bookSource
  if (type === 'chapter' || type === 'channel') {
    if (!title || !reference?.href) return false
    const picture = media?.icon || book?.media?.thumb || getDefaultCoverImage(book?.title ?? title)
    return display(reference.href, picture, title, description, t('common:global.nouns.channel', 'Channel'))
  }
  const picture = media?.icon || media?.thumb || book?.media?.thumb || getDefaultThumbImage(title)
  const path = type === 'rainbow_road' ? '/r/' : '/c/'
  const source = item as ContentCard
  return {
    ...display(path + url, picture, title || body || '', (title && body) || description, getPostTypeLabel(card, t)),
    reference: getReferenceHeaderItems(t, source, getDisplayReferenceTypes(source)),
    author: card.author?.profile?.full_name ?? '',
  }
}

/** How a link to a person, group, conversation or card is displayed; false if its target no longer exists. */
export function getAliasDisplayInfo(alias: Alias, t: TFunction, currentUser?: { _id: string } | null): AliasDisplayInfo | false {
  switch (alias.__typename) {
    case 'UserAliasHandle':
      return displayUser(alias, t)
    case 'GroupAliasHandle':
      return displayGroup(alias, t)
    case 'MessageThreadAliasHandle':
      return displayThread(alias, currentUser?._id)
    case 'AliasItem':
      return displayCard(alias, t)
    default:
      return false
  }
}

/** Converts an alias to mutation input. */
export const toAliasItemInput = ({ url, type, title, thumb, icon, color }: AliasItemInput): AliasItemInput => ({
  url,
  type,
  title,
  thumb,
  icon,
  color,
})
