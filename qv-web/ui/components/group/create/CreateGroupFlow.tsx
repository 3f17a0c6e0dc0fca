import { useApolloClient } from '@apollo/client/react'
import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { SPINNER_ANIMATION } from '../../../dsc/animation/drawings'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { FormGenerator } from '../../form/screens'
import { useWorkflowState } from '../../workflow/useWorkflowState'
import type { Group } from '../group'
import './groupForm.css'
import { type GroupAnswers, templateToAnswers } from './groupAnswers'
import { getGroupForm } from './groupForm'
import { useCreateGroup } from './useCreateGroup'
import { useFreshPage } from './useFreshPage'

interface CreateGroupFlowProps {
  options: {
    /** The step to begin with, if it isn't the first. */
    formId?: string
    data?: { initialGeneratorAnswers?: Partial<GroupAnswers> }
  }
}

/** Makes a group in a few steps, from a template where one was chosen. */
export default function CreateGroupFlow({ options }: CreateGroupFlowProps) {
  const templateId = options.data?.initialGeneratorAnswers?.templateId
  const { data, error, loading, refetch } = useGroupByIdQuery({ variables: { _id: templateId ?? '' }, skip: !templateId })
  const template = data?.groupById ?? undefined
  if (templateId && !template) {
    if (!loading) return <LoadFailure error={error} retry={refetch} />
    return <LottieAnimation lottieData={SPINNER_ANIMATION} width={150} height={150} />
  }
  return <GroupForm options={options} template={template} />
}

function GroupForm({ options, template }: CreateGroupFlowProps & { template: Group | undefined }) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const openFreshPage = useFreshPage()
  const workflow = useWorkflowState()
  const createGroup = useCreateGroup(workflow)
  const name = template?.profile?.full_name ?? undefined

  async function submit(answers: GroupAnswers, target: string | undefined, made: { group?: Group } | undefined) {
    const group = made?.group ?? (await createGroup(answers, name))
    if (!group) throw new Error('No group was made.')
    if (target === 'finished') openFreshPage(`/g/${group._id}`)
    return group
  }

  return (
    <div className="group-form">
      <FormGenerator
        schema={getGroupForm({ mode: 'Create', name, hasSections: Boolean(template), client, t })}
        panelId={options.formId}
        questionAnswers={{ ...(template && templateToAnswers(template)), ...options.data?.initialGeneratorAnswers }}
        disableSubmit
        renderRequiredAsterisk={() => '*'}
        updateChecklist={workflow.updateWorkflowState}
        onSubmit={(answers, target, made) => submit(answers as unknown as GroupAnswers, target, made)}
      />
    </div>
  )
}
