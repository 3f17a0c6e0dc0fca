import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { compact } from 'qv-core/utilities/objects'
import { slugify } from 'qv-core/utilities/text'
import { useState } from 'react'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { canUpdateField } from '../card/cardPermissions'
import { isAliasItem } from '../card/contentCard'
import type { CardScreenProps } from '../card/screens'
import { FormDraft } from '../editing/FormDraft'
import { useAction } from '../generic/useAction'
import { type PledgeAnswers, PledgeForm } from './PledgeForm'
import { toPledgeKeys, toTaskItem } from './taskItems'

/** Edits a pledge and its tasks. Closes when all changes are saved. */
export default function EditPledgeForm(props: Pick<CardScreenProps, 'card' | 'close'>) {
  return (
    <FormDraft type="edit" draftKey={props.card._id}>
      <PledgeEditor {...props} />
    </FormDraft>
  )
}

function PledgeEditor({ card, close }: Pick<CardScreenProps, 'card' | 'close'>) {
  const [updateCard] = useUpdateCardMutation()
  const pledge = card.mobilizationSettings?.efforts?.[0]?.card
  const tasks = pledge?.aliases?.find(isAliasItem)?.item
  const [initialState] = useState<PledgeAnswers>(() => ({
    title: tasks?.title ?? '',
    description: tasks?.body ?? '',
    // The post, the pledge and its tasks have the same visibility.
    protectionLevel: canUpdateField(card, 'protectionLevel') ? (card.library_settings?.protectionLevel ?? 'unset') : undefined,
    displayInNewsfeed: pledge?.library_settings?.displayInNewsfeed ?? undefined,
    actionItems: compact(tasks?.pledgeItems?.pledgeKeys ?? []).map(toTaskItem),
  }))
  /** The post, the pledge and its tasks have the same title and description. */
  const toTexts = ({ title, description }: PledgeAnswers) => ({ title, body: description, description })
  const toPledge = (answers: PledgeAnswers) => ({ ...toTexts(answers), displayInNewsfeed: answers.displayInNewsfeed })
  const toPost = (answers: PledgeAnswers) => ({ ...toPledge(answers), protectionLevel: answers.protectionLevel })
  const toTaskCard = (answers: PledgeAnswers) => ({
    ...toTexts(answers),
    pledgeItems: { _id: tasks?.pledgeItems?._id, pledge_key: toPledgeKeys(answers.actionItems, slugify(card.title)) },
  })
  const [save, { isRunning }] = useAction(async (answers: PledgeAnswers, before: PledgeAnswers) => {
    await Promise.all([
      updateCard({ variables: { cardID: tasks?._id, ...toTaskCard(answers), before: toTaskCard(before) } }),
      updateCard({ variables: { cardID: pledge?._id, ...toPledge(answers), before: toPledge(before) } }).then(() =>
        updateCard({ variables: { cardID: card._id, ...toPost(answers), before: toPost(before) } }),
      ),
    ])
    close()
  })
  if (!tasks) return null
  return (
    <CenterModalHeaderFooter title={card.title ?? ''}>
      <PledgeForm mode="edit" initialState={initialState} onSubmit={save} isSending={isRunning} />
    </CenterModalHeaderFooter>
  )
}
