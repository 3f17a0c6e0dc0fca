import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { GetRecommendationsForUser, GetUserCustomFields, useGetUserCustomFieldsQuery } from 'qv-core/graphql/user/generated/queries'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { SidebarActionsContext } from '../../dsc/sidebar/SidebarProvider'
import { getGroupSurveys, getPlatformSurvey } from './surveys'
import { UnsavedChanges } from './UnsavedChanges'
import { UserOptimizers } from './UserOptimizers'

interface OptimizeProfileProps {
  afterUpdate?: (() => void) | null
  /** Called when the form gets or loses unsaved answers. By default, it informs the sidebar. */
  onUnsavedChange?(isUnsaved: boolean): void
}

/** Surveys about the user, which help people, groups and posts to find them. */
export default function OptimizeProfile({ afterUpdate, onUnsavedChange }: OptimizeProfileProps) {
  const { t } = useTranslation()
  const { setUnsavedChanges } = use(SidebarActionsContext)
  const _id = useCurrentUser().currentUser?._id ?? ''
  const { data, error, refetch } = useGetUserCustomFieldsQuery({ variables: { _id, recommendationsOn: true }, skip: !_id })
  const [updateUser] = useUpdateUserMutation({
    refetchQueries: [GetUserCustomFields, GetRecommendationsForUser],
    awaitRefetchQueries: true,
  })
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator />

  const groups = getGroupSurveys(data.user?.groups?.results)
  return (
    <div className="optimizer-panel">
      <UserOptimizers
        platform={getPlatformSurvey(data.getPlatform)}
        groups={groups}
        answers={data.user?.profile?.customFields}
        subject="person"
        renderUnsaved={() => <UnsavedChanges onChange={onUnsavedChange ?? setUnsavedChanges} />}
        save={async (answers, before) => {
          await updateUser({ variables: { _id, customFields: [answers], before: { _id, customFields: [before] } } })
          afterUpdate?.()
        }}
      />
      {groups.length === 0 && <p className="optimizer-hint">{t('common:join_more_groups', 'Join more groups!')}</p>}
    </div>
  )
}
