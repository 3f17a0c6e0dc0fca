import { getSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { safeReturnTo } from 'qv-core/config/urls'
import { GroupAction, type UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { UserQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation, useNavigate } from 'react-router'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { GroupSummaryCard } from '../../group/GroupSummaryCard'
import { AccountNotice } from '../AccountNotice'
import { ExistingAccountFooter } from '../ExistingAccountFooter'
import { LanguageChoice } from '../LanguageChoice'
import { useGroupLookup } from '../useGroupLookup'
import { GroupCodeSearch } from './GroupCodeSearch'
import { JoinAction } from './JoinAction'
import { signupLink } from './joinRules'

interface JoinGroupFormProps {
  /** The group's code. The group is looked up immediately. */
  shortCode?: string
  /** Used when there is no code. */
  groupId?: string | null
  /** An account that others have prepared for the visitor. */
  defaultUserObject?: UserQuery['user']
  /** Where the person continues after signing up or joining. */
  returnUrl?: string | null
  /** Answers to the group's questions. */
  customFields?: UpdateCustomFieldsInput[]
  disableSearch?: boolean
}

/** Finds a group by its code. Visitors sign up for it, logged-in users join it. */
export function JoinGroupForm(props: JoinGroupFormProps) {
  const { shortCode = '', groupId, defaultUserObject, returnUrl, customFields, disableSearch } = props
  const { t, i18n } = useTranslation()
  const isVisitor = getSessionToken() === null
  const { pathname, search, state } = useLocation()
  const navigate = useNavigate()
  const firstCode: string = shortCode || state?.groupCode || ''
  const [lookedUpCode, setLookedUpCode] = useState(firstCode)
  const [language, setLanguage] = useState(defaultUserObject?.profile?.language || i18n.language)
  const { group, loading, error, refetch } = useGroupLookup({ shortCode: lookedUpCode, groupId })
  function lookUp(code: string) {
    setLookedUpCode(code)
    // Keeps the code in the history entry, so that the group is still shown after coming back from the sign-up.
    navigate(pathname + search, { replace: true, state: { ...state, groupCode: code } })
  }
  const destination = safeReturnTo(returnUrl, undefined)
  // Members can open the link again to answer the group's questions. Without new answers there is nothing to save.
  if (group?.groupActionsAllowed?.includes(GroupAction.LeaveGroup) && !customFields?.length)
    return <Navigate replace to={destination ?? `/g/${group._id}`} />
  const link = group ? signupLink({ group, userId: defaultUserObject?._id, returnUrl, language }) : ''

  return (
    <>
      {isVisitor && (
        <>
          <JoinHeader />
          <LanguageChoice language={language} onChange={setLanguage} />
        </>
      )}
      {!isVisitor && !disableSearch && <h1>{t('common:imports.qvWeb.ui.pages.join.title', 'Join a group')}</h1>}
      {!disableSearch && <GroupCodeSearch initialCode={firstCode} hasGroup={Boolean(group)} onSearch={lookUp} />}
      {error && <LoadFailure error={error} retry={refetch} />}
      {lookedUpCode && !loading && !error && !group && (
        <AccountNotice isError>
          {t('common:imports.qvWeb.ui.pages.join.invalid_code', 'No group has the code "{{invalidCode}}".', { invalidCode: lookedUpCode })}
        </AccountNotice>
      )}
      {loading && <LoadingIndicator shape="rows" count={1} />}
      {group && !loading && (
        <>
          {/* People who have already answered the questions need no link to them. */}
          <GroupSummaryCard group={group} link={customFields ? undefined : link} />
          <JoinAction
            group={group}
            isFoundByCode={Boolean(lookedUpCode)}
            signupLink={link}
            customFields={customFields}
            destination={destination}
          />
        </>
      )}
      {isVisitor && <ExistingAccountFooter groupCode={group?.settings?.shortCode} />}
    </>
  )
}

function JoinHeader() {
  const { t } = useTranslation()
  const { defaultJoinInstructions } = getBrandedConfig()
  return (
    <header className="signup-header">
      <h1>{t('common:global.welcome', 'Welcome')}</h1>
      <p>
        {defaultJoinInstructions
          ? t(`common:imports.qvWeb.ui.pages.join.${defaultJoinInstructions}`)
          : t(
              'common:imports.qvWeb.ui.pages.join.instructions',
              'Which group would you like to join? You will find its code in your invitation.',
            )}
      </p>
    </header>
  )
}
