import type { AliasedCardFragment, MobilizeEffortFragment } from 'qv-core/graphql/card/generated/fragments'
import type { AliasOf, ContentCard } from '../card/contentCard'

// A pledge leads to the card that holds its tasks. Reports go there.

/** Not every list brings its words. */
export type CardWithTasks = AliasedCardFragment & Partial<Pick<ContentCard, 'body'>>
/** As a list has it, or the post that calls for it. */
export type PledgingCard = Pick<ContentCard, 'url' | 'body' | 'loggedInUserCanEdit'> & {
  aliases?: ContentCard['aliases'] | MobilizeEffortFragment['aliases']
}
export type PledgeAlias = Pick<AliasOf<'AliasItem'>, 'url' | 'title'> & { item?: CardWithTasks | null }
export type Pledge = NonNullable<NonNullable<NonNullable<CardWithTasks['pledgeItems']>['pledges']>[number]>

/** Some places show a pledge only by its numbers. */
export const isPledgeReport = ({ title }: PledgeAlias) => Boolean(title?.includes('-report-'))

/** The tasks that somebody sees, with what is said of each; hidden ones are there for editors only. */
export function getShownTasks({ pledgeItems }: Pick<CardWithTasks, 'pledgeItems'>, isEditor: boolean) {
  const keys = new Map(pledgeItems?.pledgeKeys?.map((key) => [key?._id, key]))
  return (pledgeItems?.pledges ?? []).flatMap((pledge) => {
    const { hidden = false, description } = (pledge && keys.get(pledge._id)) ?? {}
    return pledge && (isEditor || !hidden) ? [{ pledge, description, isHidden: Boolean(hidden) }] : []
  })
}
