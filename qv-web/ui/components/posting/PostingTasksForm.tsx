import { useApolloClient } from '@apollo/client/react'
import { useCreateCardMutation, useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import { compact } from 'qv-core/utilities/objects'
import { slugify } from 'qv-core/utilities/text'
import { use, useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { CARD_PLEDGE, CARD_TASK } from '../card/cardTypes'
import { isAliasItem } from '../card/contentCard'
import { useDraftState } from '../editing/FormDraft'
import { useAction } from '../generic/useAction'
import { ActionItemsInput } from '../pledge/screens'
import { areTasksComplete, NEW_POSTING_TASK, toPledgeKeys, toTaskItem } from '../pledge/taskItems'
import { getTaskCard, type Posting } from './posting'
import './posting.css'

/** The tasks for people who get the position. They are stored on a separate card. */
export function PostingTasksForm({ posting, close }: { posting: Posting; close(): void }) {
  const card = getTaskCard(posting)
  const [tasks, setTasks, before] = useDraftState('tasks', () => {
    const stored = compact(card?.pledgeItems?.pledgeKeys ?? []).map(toTaskItem)
    return stored.length > 0 ? stored : [NEW_POSTING_TASK]
  })
  const [showErr, setShowErr] = useState(false)
  const { showToast } = use(ToastContext)
  const client = useApolloClient()
  const [createCard] = useCreateCardMutation()
  const [updateCard] = useUpdateCardMutation()

  async function loadTaskCard() {
    const variables = { url: posting.url ?? '' }
    const { data } = await client.query({ query: SingleCardByURL, variables, fetchPolicy: 'network-only' })
    return data?.cardByUrl?.aliases?.find(isAliasItem)?.item
  }

  const [save, { isRunning }] = useAction(async () => {
    // Another admin may have created tasks since this form was opened.
    const stored = card ?? (await loadTaskCard())
    const itemsId = stored?.pledgeItems?._id ?? slugify(posting.title)
    const pledgeItems = { _id: itemsId, pledge_key: toPledgeKeys(tasks, itemsId) }
    if (stored) {
      const previous = { _id: itemsId, pledge_key: toPledgeKeys(before, itemsId) }
      await updateCard({ variables: { cardID: stored._id, pledgeItems, before: { pledgeItems: previous } } })
    } else {
      const { title, description } = posting
      const { data } = await createCard({
        variables: { input: { title, body: description, description, type: CARD_TASK, pledgeItems } },
      })
      const taskCard = data?.attachedCard
      const aliases = [{ url: taskCard?.url, type: CARD_PLEDGE, title: taskCard?.title, color: '' }]
      await updateCard({ variables: { cardID: posting._id, aliases } })
    }
    showToast(card ? 'Tasks updated' : 'Tasks created', null, 6000)
    close()
  })

  function submit() {
    const isComplete = areTasksComplete(tasks)
    setShowErr(!isComplete)
    if (isComplete) save()
  }
  return (
    <section className="position-form">
      <div>
        <h3>{card ? 'Edit Tasks' : 'Create Tasks'}</h3>
        <p>Fields marked * are required</p>
      </div>
      <ActionItemsInput value={tasks} onChange={(changed = []) => setTasks(changed)} showErr={showErr} isOfPosting />
      <footer>
        <Button loading={isRunning} onClick={submit}>
          {card ? 'UPDATE' : 'CREATE'}
        </Button>
      </footer>
    </section>
  )
}
