import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { FormDraft, useDraftState } from '../../editing/FormDraft'
import { FormGenerator } from '../../form/screens'
import { useWorkflowState } from '../../workflow/useWorkflowState'
import type { Group } from '../group'
import { useGroupText } from '../groupText'
import './groupForm.css'
import { type GroupAnswers, templateToAnswers } from './groupAnswers'
import { getGroupForm } from './groupForm'
import { useCreateGroup } from './useCreateGroup'
import { useFullPageLoad } from './useFullPageLoad'
import { useHasSurveys } from './useHasSurveys'
import { useSaveTexts } from './useSaveTexts'

interface CreateGroupFlowProps {
  options: {
    /** The first step to show. */
    formId?: string
    data?: { initialGeneratorAnswers?: Partial<GroupAnswers> }
  }
}

function useGroupById(_id: string | null | undefined) {
  const { data, ...query } = useGroupByIdQuery({ variables: { _id: _id ?? '' }, skip: !_id })
  const group = data?.groupById ?? undefined
  return { ...query, group, isMissing: Boolean(_id) && !group }
}

/** Creates a group in several steps, optionally from a template. */
export default function CreateGroupFlow({ options }: CreateGroupFlowProps) {
  return (
    <FormDraft type="group" draftKey={options.data?.initialGeneratorAnswers?.parentId ?? 'root'}>
      <GroupSteps options={options} />
    </FormDraft>
  )
}

/** Checks permissions before the first question. */
function GroupSteps({ options }: CreateGroupFlowProps) {
  const draft = useDraftState<Partial<GroupAnswers>>('answers', options.data?.initialGeneratorAnswers ?? {})
  const [{ templateId, parentId }] = draft
  const { currentUser } = useCurrentUser()
  const parent = useGroupById(parentId)
  const template = useGroupById(templateId)
  const missing = [parent, template].find(({ isMissing }) => isMissing)
  if (missing?.loading) return <LoadingIndicator shape="rows" />
  if (missing) return <LoadFailure error={missing.error} retry={missing.refetch} />
  const canCreate = parent.group ? parent.group.currentUserIsAdmin : currentUser?.isUserSuperAdmin
  return canCreate ? <GroupForm {...{ draft, options }} template={template.group} /> : <CannotCreateGroup parent={parent.group} />
}

function CannotCreateGroup({ parent }: { parent: Group | undefined }) {
  const text = useGroupText(parent)
  const declaration = parent
    ? text('founders', 'Only administrators of {{group}} can create a group in it.', { group: parent.profile?.full_name })
    : text('platform_founders', "Only administrators of the platform can create a group that isn't part of another one.")
  return <EmptyState type="nocontent" declaration={declaration} />
}

interface GroupFormProps extends CreateGroupFlowProps {
  template: Group | undefined
  draft: ReturnType<typeof useDraftState<Partial<GroupAnswers>>>
}

function GroupForm({ options, template, draft: [answers, saveDraft, initialAnswers] }: GroupFormProps) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const openPage = useFullPageLoad()
  const saveTexts = useSaveTexts()
  const workflow = useWorkflowState()
  const createGroup = useCreateGroup(workflow)
  const name = template?.profile?.full_name ?? undefined
  const [createdId, setCreatedId] = useState<string>()
  const hasSurveys = useHasSurveys(createdId)

  async function submit(answers: GroupAnswers, target: string | undefined, created: { group?: Group } | undefined) {
    const group = created?.group ?? (await createGroup(answers, name))
    if (!group) throw new Error('No group was created.')
    // The group exists now, so the draft must not create it again.
    setCreatedId(group._id)
    saveDraft(initialAnswers)
    if (target === 'finished') {
      await saveTexts(answers)
      openPage(`/g/${group._id}`)
    }
    return group
  }

  return (
    <div className="group-form">
      <FormGenerator
        schema={getGroupForm({ mode: 'Create', name, groupName: answers.groupName, hasSections: Boolean(template), hasSurveys, client, t })}
        panelId={options.formId}
        questionAnswers={{ ...(template && templateToAnswers(template)), ...answers }}
        onUpdate={createdId ? undefined : saveDraft}
        disableSubmit
        renderRequiredAsterisk={() => '*'}
        updateChecklist={workflow.updateWorkflowState}
        onSubmit={(answers, target, created) => submit(answers as GroupAnswers, target, created)}
      />
    </div>
  )
}
