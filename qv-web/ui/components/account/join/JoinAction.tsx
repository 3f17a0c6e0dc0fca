import { getSessionToken } from 'qv-core/client/sessionToken'
import { GroupAction, type UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { getErrorMessage } from '../../generic/useErrorToast'
import { AccountNotice } from '../AccountNotice'
import type { MembershipGroup } from '../useGroupLookup'
import { hasSignupQuestions, needsApproval } from './joinRules'
import { useJoinGroup } from './useJoinGroup'

interface JoinActionProps {
  group: MembershipGroup
  isFoundByCode: boolean
  signupLink: string
  customFields?: UpdateCustomFieldsInput[]
  /** Where to go after joining, instead of the group's page or the dashboard. */
  destination?: string
}

/** The button that joins the group, or leads to the sign-up for visitors and for people who have questions to answer. */
export function JoinAction({ group, isFoundByCode, signupLink, customFields, destination }: JoinActionProps) {
  const { t } = useTranslation()
  const { join, isJoining, error } = useJoinGroup(customFields)

  const isMember = group.groupActionsAllowed?.includes(GroupAction.LeaveGroup)
  const ownText = isMember ? t('common:global.verbs.save', 'Save') : group.settings?.registrationActionText
  const label =
    ownText ||
    (needsApproval(group)
      ? t('common:imports.qvWeb.ui.pages.join.register_for_group', 'Ask to join')
      : t('common:imports.qvWeb.ui.pages.join.join_group', 'Join this group'))

  const hasOpenQuestions = hasSignupQuestions(group) && !customFields
  if (getSessionToken() === null || hasOpenQuestions) return <ButtonLink to={signupLink}>{label}</ButtonLink>
  if (isFoundByCode && !customFields?.length && group.groupActionsAllowed?.includes(GroupAction.CancelRequestJoinGroup)) {
    return <Button disabled>{t('common:imports.qvWeb.ui.components.group.groupDashboard.invite_pending', 'Invite Pending')}</Button>
  }
  return (
    <>
      <Button loading={isJoining} onClick={() => join(group, destination ?? (isFoundByCode ? `/g/${group._id}` : '/dashboard'))}>
        {label}
      </Button>
      {error && (
        <AccountNotice isError>
          {t('common:imports.qvWeb.ui.pages.join.form_error', '{{formError}}', { formError: getErrorMessage(error) })}
        </AccountNotice>
      )}
    </>
  )
}
