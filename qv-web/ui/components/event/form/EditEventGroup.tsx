import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { logger } from 'qv-core/services/logger'
import { useLastKnown } from 'qv-core/utilities/useLastKnown'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useModal } from '../../../dsc/overlay/useModal'
import { EditScreenHeader } from '../../editing/EditScreenHeader'
import { FormDraft } from '../../editing/FormDraft'
import { useAction } from '../../generic/useAction'
import type { EventGroup } from '../EventGroupSummary'
import type { EventGroupStep } from '../screens'
import { EventForm } from './EventForm'
import { EventGroupFinishStep } from './EventGroupFinishStep'
import { type EventGroupFormState, getEventGroupDraft, getEventGroupUpdate, getLeftBehindUpdate } from './eventGroupDraft'

const log = logger('event/EditEventGroup')

interface EditEventGroupProps {
  group: { _id: string }
  initialStep?: EventGroupStep
}

/** Edits an event group, starting with its current state on the server. */
export default function EditEventGroup({ group: { _id }, initialStep }: EditEventGroupProps) {
  const { closeModal } = useModal()
  const { data, error, refetch } = useGetEventGroupQuery({ variables: { _id }, fetchPolicy: 'network-only' })
  const group = useLastKnown(data?.groupById)
  if (group)
    return (
      <FormDraft type="event settings" draftKey={group._id}>
        <EventGroupEditor group={group} initialStep={initialStep} />
      </FormDraft>
    )
  return (
    <>
      <EditScreenHeader handleClose={closeModal} />
      {error || data ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator shape="rows" />}
    </>
  )
}

function EventGroupEditor({ group, initialStep }: { group: EventGroup; initialStep?: EventGroupStep }) {
  const { t } = useTranslation()
  const { newModal, closeModal } = useModal()
  const [initialState] = useState(() => getEventGroupDraft(group))
  const [updateGroup] = useUpdateGroupMutation({ refetchQueries: ['GetEventSpeakers'] })
  const [save, { isRunning, error }] = useAction(
    async (state: EventGroupFormState, before: EventGroupFormState) => {
      const { data } = await updateGroup({ variables: getEventGroupUpdate(group._id, before, state) })
      const saved = data!.updateGroup!
      const leftBehindUpdate = getLeftBehindUpdate(saved, before.time.days.startDay)
      if (leftBehindUpdate)
        await updateGroup({ variables: leftBehindUpdate }).catch((error) => log.error('A session stays on the old day', error))
      closeModal()
      newModal(<EventGroupFinishStep group={saved} />)
    },
    { showsError: true },
  )
  return (
    <EventForm
      title={t('common:eventGroupForm.edit', 'Edit Event Group')}
      {...{ initialState, initialStep, failure: error }}
      isSaving={isRunning}
      savingText={t('common:eventGroupForm.updating', 'Updating Event Group...')}
      submit={save}
    />
  )
}
