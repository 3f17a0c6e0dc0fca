import type { AliasedCardFragment, MobilizeEffortFragment } from 'qv-core/graphql/card/generated/fragments'
import type { AliasOf, ContentCard } from '../card/contentCard'

// A pledge is a card that refers to a second card, which contains the tasks and people's reports.

/** Not every list loads the body. */
export type CardWithTasks = AliasedCardFragment & Partial<Pick<ContentCard, 'body'>>
/** A pledge that was loaded by itself, or as part of the post that announces it. */
export type PledgingCard = Pick<ContentCard, 'url' | 'body' | 'loggedInUserCanEdit'> & {
  aliases?: ContentCard['aliases'] | MobilizeEffortFragment['aliases']
}
export type PledgeAlias = Pick<AliasOf<'AliasItem'>, 'url' | 'title'> & { item?: CardWithTasks | null }
export type Pledge = NonNullable<NonNullable<NonNullable<CardWithTasks['pledgeItems']>['pledges']>[number]>

/** Whether the alias stands for the statistics of a pledge, not for its tasks. */
export const isPledgeReport = ({ title }: PledgeAlias) => Boolean(title?.includes('-report-'))

/** The tasks that a user sees, with their descriptions. Only editors get hidden ones. */
export function getShownTasks({ pledgeItems }: Pick<CardWithTasks, 'pledgeItems'>, isEditor: boolean) {
  const keys = new Map(pledgeItems?.pledgeKeys?.map((key) => [key?._id, key]))
  return (pledgeItems?.pledges ?? []).flatMap((pledge) => {
    const { hidden = false, description } = (pledge && keys.get(pledge._id)) ?? {}
    return pledge && (isEditor || !hidden) ? [{ pledge, description, isHidden: Boolean(hidden) }] : []
  })
}
