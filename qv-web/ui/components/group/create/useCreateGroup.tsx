import { useApolloClient } from '@apollo/client/react'
import { GetTemplateChapters } from 'qv-core/graphql/card/generated/queries'
import { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useCreateGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useTranslation } from 'react-i18next'
import { getErrorMessage } from '../../generic/useErrorToast'
import { useLoadingModal } from '../../generic/useLoadingModal'
import type { useWorkflowState } from '../../workflow/useWorkflowState'
import type { Group } from '../group'
import { basicGroupChecklist, fullGroupChecklist, GROW_GROUP_WORKFLOW_ID } from '../groupChecklist'
import { CreationFailed } from './CreationFailed'
import { type GroupAnswers, getNewGroupInput } from './groupAnswers'
import { getSections } from './sections'

const log = logger('useCreateGroup')

/** Creates a group and its checklist while showing a loading modal. If that fails, shows why and returns nothing. */
export function useCreateGroup(workflow: Pick<ReturnType<typeof useWorkflowState>, 'setWorkflow' | 'fetchWorkflow'>) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const showWhile = useLoadingModal()
  const [createGroup] = useCreateGroupMutation()

  async function readSections(group: Group) {
    try {
      const { data } = await client.query({ query: GetTemplateChapters, variables: { url: group.shelf?.url ?? '' } })
      return getSections(data?.booksFromShelf)
    } catch (error) {
      log.error(error)
      return []
    }
  }

  async function writeChecklist(group: Group, templateName: string | undefined) {
    const steps = templateName ? fullGroupChecklist(templateName) : basicGroupChecklist()
    const chapters = (await readSections(group)).map(({ _id }) => ({ type: 'CHAPTER', complete: false, id: _id }))
    const subject = { subjectId: group._id, subjectType: Collection.Group, workflowId: GROW_GROUP_WORKFLOW_ID }
    await workflow.setWorkflow({ ...subject, state: [...steps, ...chapters] })
    workflow.fetchWorkflow(subject.subjectId, subject.subjectType, subject.workflowId)
  }

  return (answers: GroupAnswers, templateName?: string) =>
    showWhile({
      message: t('common:imports.qvWeb.ui.components.group.groupDashboard.creating_group', 'Creating the group'),
      failure: (error) => <CreationFailed reason={getErrorMessage(error)} />,
      async run() {
        const { data } = await createGroup({ variables: { input: getNewGroupInput(answers) } })
        const group = data!.createGroup!
        await writeChecklist(group, templateName)
        return group
      },
    })
}
