import { useApolloClient } from '@apollo/client/react'
import { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGroupToEditQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { FormGenerator } from '../../form/screens'
import { useErrorToast } from '../../generic/useErrorToast'
import { GROW_GROUP_WORKFLOW_ID } from '../groupChecklist'
import { type EditedGroup, getGroupUpdate, groupToUpdateInput } from '../settings/groupFields'
import { useGroupWorkflow } from '../useGroupWorkflow'
import { type GroupAnswers, getAnsweredFields, groupToAnswers } from './groupAnswers'
import './groupForm.css'
import { getGroupForm } from './groupForm'
import { useFullPageLoad } from './useFullPageLoad'
import { useHasSurveys } from './useHasSurveys'
import { useSaveTexts } from './useSaveTexts'

interface EditGroupFlowProps {
  options: {
    /** The first step to show. */
    formId?: string
    data?: { initialGeneratorAnswers?: { _id?: string } }
  }
}

/** Edits a group in the same steps in which it was created. */
export default function EditGroupFlow({ options }: EditGroupFlowProps) {
  const { data, error, loading, refetch } = useGroupToEditQuery({ variables: { _id: options.data?.initialGeneratorAnswers?._id ?? '' } })
  if (data?.groupById) return <GroupForm group={data.groupById} formId={options.formId} />
  if (!loading) return <LoadFailure error={error} retry={refetch} />
  return <LoadingIndicator shape="rows" />
}

function GroupForm({ group, formId }: { group: EditedGroup; formId?: string }) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const openPage = useFullPageLoad()
  const saveTexts = useSaveTexts()
  const showError = useErrorToast()
  const { updateWorkFlowState } = useGroupWorkflow(group._id, Collection.Group, GROW_GROUP_WORKFLOW_ID)
  const [updateGroup] = useUpdateGroupMutation()
  const hasSurveys = useHasSurveys(group._id)
  const [saved, setSaved] = useState(() => groupToUpdateInput(group))

  async function submit(answers: GroupAnswers, target: string | undefined) {
    const fields = getAnsweredFields(answers)
    const update = getGroupUpdate(group, saved, fields)
    if (Object.keys(update.input).length > 1) {
      await updateGroup({ variables: update }).catch((error) => {
        showError(error)
        throw error
      })
      setSaved({ ...saved, ...fields })
    }
    if (target === 'finished') {
      await saveTexts(answers)
      openPage('/dashboard')
    }
    return group
  }

  return (
    <div className="group-form">
      <FormGenerator
        schema={getGroupForm({ mode: 'Edit', name: group.profile?.full_name ?? undefined, hasSurveys, client, t })}
        panelId={formId}
        questionAnswers={groupToAnswers(group)}
        responseStore={{ group }}
        disableSubmit
        renderRequiredAsterisk={() => '*'}
        updateChecklist={updateWorkFlowState}
        onSubmit={(answers, target) => submit(answers as GroupAnswers, target)}
      />
    </div>
  )
}
