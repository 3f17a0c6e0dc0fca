import type { AliasedCardFragment, MobilizeEffortFragment } from 'qv-core/graphql/card/generated/fragments'
import type { ContentCard } from '../card/contentCard'

// A pledge leads to the card that holds its tasks. Reports go there.

export type TaskCard = AliasedCardFragment
/** As a list has it, or the post that calls for it. */
export type PledgingCard = Pick<ContentCard, 'url' | 'body' | 'loggedInUserCanEdit'> & {
  aliases?: ContentCard['aliases'] | MobilizeEffortFragment['aliases']
}
export type Pledge = NonNullable<NonNullable<NonNullable<TaskCard['pledgeItems']>['pledges']>[number]>

/** The tasks that somebody sees, with what is said of each; hidden ones are there for editors only. */
export function getShownTasks({ pledgeItems }: Pick<TaskCard, 'pledgeItems'>, isEditor: boolean) {
  const keys = new Map(pledgeItems?.pledgeKeys?.map((key) => [key?._id, key]))
  return (pledgeItems?.pledges ?? []).flatMap((pledge) => {
    const { hidden = false, description } = (pledge && keys.get(pledge._id)) ?? {}
    return pledge && (isEditor || !hidden) ? [{ pledge, description, isHidden: Boolean(hidden) }] : []
  })
}
