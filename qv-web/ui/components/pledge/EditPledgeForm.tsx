import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { compact } from 'qv-core/utilities/objects'
import { slugify } from 'qv-core/utilities/text'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { canUpdateField } from '../card/cardRights'
import { isAliasItem } from '../card/contentCard'
import type { CardScreenProps } from '../card/screens'
import { useChange } from '../generic/useChange'
import { type PledgeAnswers, PledgeForm } from './PledgeForm'
import { toPledgeKeys, toTaskItem } from './taskItems'

/** Changes the tasks of a pledge and what is said of them. It closes when all of it is stored. */
export default function EditPledgeForm({ card, close }: Pick<CardScreenProps, 'card' | 'close'>) {
  const [updateCard] = useUpdateCardMutation()
  const pledge = card.mobilizationSettings?.efforts?.[0]?.card
  const tasks = pledge?.aliases?.find(isAliasItem)?.item
  const [save, { isRunning }] = useChange(
    async ({ title, description, protectionLevel, displayInNewsfeed, actionItems }: PledgeAnswers) => {
      const pledgeItems = { _id: tasks?.pledgeItems?._id, pledge_key: toPledgeKeys(actionItems, slugify(card.title)) }
      await Promise.all([
        updateCard({ variables: { cardID: tasks?._id, title, body: description, pledgeItems } }),
        updateCard({ variables: { cardID: pledge?._id, displayInNewsfeed } }).then(() =>
          updateCard({ variables: { cardID: card._id, displayInNewsfeed, protectionLevel } }),
        ),
      ])
      close()
    },
  )
  if (!tasks) return null
  const initialState: PledgeAnswers = {
    title: tasks.title ?? '',
    description: tasks.body ?? '',
    // The post and all that stands behind it are open to the same people.
    protectionLevel: canUpdateField(card, 'protectionLevel') ? (card.library_settings?.protectionLevel ?? 'unset') : undefined,
    displayInNewsfeed: pledge?.library_settings?.displayInNewsfeed ?? undefined,
    actionItems: compact(tasks.pledgeItems?.pledgeKeys ?? []).map(toTaskItem),
  }
  return (
    <CenterModalHeaderFooter title={card.title ?? ''}>
      <PledgeForm mode="edit" initialState={initialState} onSubmit={save} isSending={isRunning} />
    </CenterModalHeaderFooter>
  )
}
