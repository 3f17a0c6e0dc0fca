import type {
  ContentCardChapterChildrenFragment,
  ContentCardFragment,
  ContentCardReferenceFragment,
} from 'qv-core/graphql/card/generated/fragments'

/** A card as lists and pages load it. Some queries leave out the reference and the card's own chapters. */
export type ContentCard = ContentCardFragment &
  Partial<Pick<ContentCardReferenceFragment, 'reference'> & Pick<ContentCardChapterChildrenFragment, 'chapterChildren'>>
export type CardReference = NonNullable<ContentCard['reference']>

export type CardAlias = NonNullable<ContentCard['aliases']>[number]
export type AliasOf<Kind extends CardAlias['__typename']> = Extract<CardAlias, { __typename: Kind }>
export const isAliasItem = <Alias extends { __typename?: string }>(alias: Alias): alias is Extract<Alias, { __typename: 'AliasItem' }> =>
  alias.__typename === 'AliasItem'

/** The group that a "group" card shows. */
export function getAliasedGroup({ aliases }: Pick<ContentCard, 'aliases'>) {
  const [alias] = aliases ?? []
  return alias?.__typename === 'GroupAliasHandle' ? alias.group : undefined
}

/** The settings of a card's chapter. */
export type ChapterSettings = Partial<NonNullable<ContentCard['library_settings']>> & { showTitle?: boolean | null }
