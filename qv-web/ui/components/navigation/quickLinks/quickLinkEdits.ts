import type { AliasItemInput, QuickLinksInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'

type Alias = Pick<AliasItemInput, 'title' | 'url' | 'type'>

/** The pinned link and the others below it. Slots can be empty. */
export interface QuickLinks<Link = Alias> {
  homeLink?: Link | null
  quickLinks?: readonly (Link | null | undefined)[] | null
}

/** A search result or any other record that can be saved as a quick link. */
export interface LinkableRecord {
  __typename?: string
  _id?: string | null
  type?: string | null
  url?: string | null
  title?: string | null
  profile?: { full_name?: string | null } | null
}

/** The link to a record, or undefined if it can't be linked to. */
export function toAlias({ __typename, _id, type, url, title, profile }: LinkableRecord): Alias | undefined {
  if (__typename === 'ContentCard') return type && url ? { title, url, type } : undefined
  if (!_id) return undefined
  if (__typename === 'User') return { title: profile?.full_name, url: _id, type: 'alias_user' }
  if (__typename === 'Group') return { title: profile?.full_name, url: _id, type: 'alias_group' }
  if (__typename === 'MessageThread') return { title: 'MessageThread', url: _id, type: 'alias_message_thread' }
}

type Edit = (links: QuickLinks) => QuickLinks

const append = ({ quickLinks }: QuickLinks, link: QuickLinks['homeLink']) => (link ? [...(quickLinks ?? []), link] : quickLinks)

/** Edits to the links below the pinned one, by index. */
export const editQuickLinks = {
  add:
    (alias: Alias): Edit =>
    (links) => ({ ...links, quickLinks: append(links, alias) }),
  replace:
    (alias: Alias, index: number): Edit =>
    (links) => {
      const { quickLinks } = links
      const exists = quickLinks && index < quickLinks.length
      return { ...links, quickLinks: exists ? quickLinks.with(index, alias) : append(links, alias) }
    },
  remove:
    (index: number): Edit =>
    (links) => ({ ...links, quickLinks: links.quickLinks?.toSpliced(index, 1) }),
  /** Pins the link. The one that was pinned before moves to the end of the others. */
  pin:
    (index: number): Edit =>
    (links) => {
      const { quickLinks } = editHomeLink.unpin(links)
      const homeLink = quickLinks?.[index]
      return homeLink ? { homeLink, quickLinks: quickLinks.toSpliced(index, 1) } : links
    },
}

/** Edits to the pinned link. */
export const editHomeLink = {
  put:
    (homeLink: Alias): Edit =>
    (links) => ({ ...links, homeLink }),
  remove: (({ quickLinks }) => ({ quickLinks })) as Edit,
  unpin: ((links) => ({ quickLinks: append(links, links.homeLink) })) as Edit,
}

const plain = ({ title, url, type }: Alias): Alias => ({ title, url, type })

/** The links as the mutation expects them. */
export const toQuickLinksInput = ({ homeLink, quickLinks }: QuickLinks): QuickLinksInput[] => [
  ...(homeLink ? [{ tags: ['home'], aliases: [plain(homeLink)] }] : []),
  ...(quickLinks ? [{ tags: ['links'], aliases: compact(quickLinks).map(plain) }] : []),
]
