import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGroupToEditQuery } from 'qv-core/graphql/user/generated/queries'
import { useLastKnown } from 'qv-core/utilities/useLastKnown'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useFetchCard } from '../../card/useFetchCard'
import { EditScreenHeader } from '../../editing/EditScreenHeader'
import { EditScreenTabs } from '../../editing/EditScreenTabs'
import { FormDraft } from '../../editing/FormDraft'
import { useGenGroupFormSpec } from '../customSignup/useGenGroupFormSpec'
import type { Group } from '../group'
import { useGroupText } from '../groupText'
import { GroupFormController, type GroupTabProps, UpdatePlatformSurvey } from '../screens'
import { type GroupTab, getGroupTabs, UPDATE_GROUP_TABS } from './editorTabs'
import type { EditedGroup } from './groupFields'
import { OptimizeTab } from './OptimizeTab'
import { UpdateGroupForm } from './UpdateGroupForm'
import { GroupFormProvider, useGroupFormValue } from './useGroupForm'

const TABS: Record<GroupTab, ComponentType<GroupTabProps>> = {
  [UPDATE_GROUP_TABS.GENERAL]: UpdateGroupForm,
  [UPDATE_GROUP_TABS.PLATFORM_SURVEY]: UpdatePlatformSurvey,
  [UPDATE_GROUP_TABS.SIGNUP_FORMS]: GroupFormController,
  [UPDATE_GROUP_TABS.OPTIMIZE]: OptimizeTab,
}

interface UpdateGroupEditorProps {
  group: Pick<Group, '_id' | 'subtype'>
  hiddenTabs?: readonly GroupTab[]
  initialTab?: GroupTab
  /** Called when everything was saved. */
  handleSubmit(): void
  handleClose(): void
}

/** Edits a group's settings, questions and surveys. One button saves the changes on all tabs. */
export default function UpdateGroupEditor(props: UpdateGroupEditorProps) {
  const text = useGroupText(props.group)
  const { data, error, refetch } = useGroupToEditQuery({ variables: { _id: props.group._id } })
  const group = useLastKnown(data?.groupById)
  if (group)
    return (
      <FormDraft type="settings" draftKey={group._id}>
        <GroupEditor {...props} group={group} />
      </FormDraft>
    )
  return (
    <div className="edit-screen edit-page">
      <EditScreenHeader handleClose={props.handleClose}>
        <h2>{text('edit_group', ['Edit Group', 'Edit Event'])}</h2>
      </EditScreenHeader>
      {error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator />}
    </div>
  )
}

function GroupEditor(props: UpdateGroupEditorProps & { group: EditedGroup }) {
  const { group, hiddenTabs, initialTab, handleSubmit, handleClose } = props
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.updateGroupForm' })
  const text = useGroupText(group)
  const { currentUser } = useCurrentUser()
  const platform = useFetchCard('root').data?.cardByUrl?.platformSettings
  const form = useGroupFormValue(group, handleSubmit)
  useGenGroupFormSpec(group, form.canChange('settings'))
  const leave = useConfirmBeforeClosing(
    form.hasPayload ? t('confirm_close', 'You have unsaved changes. Close without saving them?') : undefined,
  )
  const tabs = getGroupTabs(form, platform, Boolean(currentUser?.isUserSuperAdmin), hiddenTabs)

  return (
    <GroupFormProvider value={form}>
      <div className="edit-screen edit-page">
        <EditScreenHeader
          handleClose={leave ?? handleClose}
          handleSubmit={form.handleSubmit}
          disableSubmit={!form.canSave}
          isSaving={form.isSaving}
          error={form.failure}
        >
          <div className="edit-page-title">
            <h2>{text('edit_group', ['Edit Group', 'Edit Event'])}</h2>
            <p role="status">{form.hasPayload ? t('unsaved', 'Not saved yet') : t('saved', 'Everything is saved')}</p>
          </div>
        </EditScreenHeader>
        <EditScreenTabs
          inert={form.isSaving}
          defaultTab={initialTab ?? UPDATE_GROUP_TABS.GENERAL}
          tabs={tabs.map((tab) => {
            const Tab = TABS[tab]
            return { id: tab, label: tab, render: () => <Tab group={group} /> }
          })}
        />
      </div>
    </GroupFormProvider>
  )
}
