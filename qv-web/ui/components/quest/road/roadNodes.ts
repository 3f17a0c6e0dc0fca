import type { TFunction } from 'i18next'
import { withQuery } from 'qv-core/config/urls'
import type { RainbowRoadFragment } from 'qv-core/graphql/card/generated/fragments'
import type { ViewPermissionsFragment } from 'qv-core/graphql/card/generated/library'
import type { AliasItemInput, RainbowRoadNodeInput } from 'qv-core/graphql/generated/schemaTypes'
import { type AliasDisplayInfo, getAliasDisplayInfo, toAliasItemInput } from '../../card/aliases/aliasDisplayInfo'
import { CARD_CREATION, CARD_STORY, CARD_SURVEY } from '../../card/cardTypes'

export type Road = RainbowRoadFragment
export type RoadNode = NonNullable<Road['nodes']>[number]
export type NodeAlias = NonNullable<RoadNode['alias']>

export const QUESTABLE_ROAD = 'QUESTABLE_RAINBOW_ROAD'

/** A search result that may be added to a road. */
export interface SearchResult {
  __typename?: string
  _id?: string | null
  url?: string | null
  type?: string | null
  title?: string | null
  profile?: { full_name?: string | null } | null
}

/** The alias for a search result, or false if a road can't link to it. */
export function searchResultToAlias(result: SearchResult | null | undefined): Pick<AliasItemInput, 'title' | 'url' | 'type'> | false {
  const { __typename, _id, url, type, title, profile } = result ?? {}
  if (__typename === 'User') return { title: profile?.full_name, url: _id, type: 'alias_user' }
  if (__typename === 'Group') return { title: profile?.full_name, url: _id, type: 'alias_group' }
  return __typename === 'ContentCard' && Boolean(type && url) && { title, url, type }
}

/** The stops as the server takes them, without those that have no target. */
export const toRoadNodeInputs = (nodes: readonly RoadNode[] | null | undefined): RainbowRoadNodeInput[] =>
  (nodes ?? []).flatMap(({ alias, title, icon, backgroundImage, showMetaInformation, preOrPost }) =>
    alias?.url && alias.type ? [{ alias: toAliasItemInput(alias), title, icon, backgroundImage, showMetaInformation, preOrPost }] : [],
  )

/** Keys that stay valid while others edit the road: each stop's URL, and how many earlier stops have the same URL. */
export const getStopNames = (nodes: readonly RoadNode[]): string[] =>
  nodes.map(({ alias }, index) => {
    const earlier = nodes.slice(0, index).filter((node) => node.alias?.url === alias?.url)
    return `${alias?.url} ${earlier.length}`
  })

/** Replaces the stop at an index, or removes it without `input`. */
export const withNode = (nodes: readonly RoadNode[] | null | undefined, changedIndex: number, input?: RainbowRoadNodeInput) =>
  (nodes ?? []).flatMap((node, index) => (index === changedIndex ? (input ?? []) : toRoadNodeInputs([node])))

export interface NodeDisplayInfo extends AliasDisplayInfo {
  customPicture: string
  customTitle: string
}

export function getNodeDisplayInfo(node: RoadNode, t: TFunction, currentUser?: { _id: string } | null): NodeDisplayInfo | false {
  const info = node.alias && getAliasDisplayInfo(node.alias, t, currentUser)
  return info ? { ...info, customPicture: node.icon || info.picture, customTitle: node.title || info.title } : false
}

/** The card that a stop leads to. Undefined if it leads to something else, such as a group. */
export const getNodeCard = ({ alias }: Pick<RoadNode, 'alias'>) => (alias?.__typename === 'AliasItem' ? alias.item : undefined)

/** The only field that reliably tells whether the viewer can open a card. The title or author may be missing for other reasons. */
export type CardPermissions = Pick<ViewPermissionsFragment, 'currentViewPermissions'>

export const isInaccessible = (card: CardPermissions | null | undefined) => card?.currentViewPermissions?.canUserView === false

/** Whether the stop is a story, which has its own close button and ends by itself. */
export const isStoryNode = (node: Pick<RoadNode, 'alias'>) => getNodeCard(node)?.type === CARD_STORY

const PAGES: Record<string, string> = { [CARD_SURVEY]: '/survey/', [CARD_CREATION]: '/creation/' }

export const isSurveyOrCreationNode = (node: Pick<RoadNode, 'alias'>) => (getNodeCard(node)?.type ?? '') in PAGES

/** The URL of a survey or creation, with the page to return to. */
export function getNodeLink(node: Pick<RoadNode, 'alias'>, returnTo: string, questId?: string) {
  const { type, url } = getNodeCard(node) ?? {}
  const page = PAGES[type ?? '']
  return page && url ? withQuery(page + url, { returnTo, quest: questId }) : '/home'
}
