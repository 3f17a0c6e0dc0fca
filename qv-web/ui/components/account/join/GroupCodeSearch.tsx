import { getSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig, getDefaultGroupCode } from 'qv-core/config/brandedConfig'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useMatch, useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { useAuthLink } from '../useAuthLink'

const CODE_LENGTH = 15

interface GroupCodeSearchProps {
  initialCode: string
  hasGroup: boolean
  onSearch(code: string): void
}

export function GroupCodeSearch({ initialCode, hasGroup, onSearch }: GroupCodeSearchProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const authLink = useAuthLink()
  const isVisitor = getSessionToken() === null
  const isPlainJoinPage = useMatch('/join') !== null
  const [code, setCode] = useState(initialCode)
  const [isMissing, setIsMissing] = useState(false)
  const { defaultGroupCodePlaceholder, disableInlinePrefilledSignupLink } = getBrandedConfig()
  const defaultCode = getDefaultGroupCode()
  const defaultSignup = `/signup-group/${defaultCode}/`

  function search(event: FormEvent) {
    event.preventDefault()
    const typedCode = code.trim().toUpperCase()
    if (typedCode) onSearch(typedCode)
    else if (defaultCode && disableInlinePrefilledSignupLink && isPlainJoinPage) navigate(authLink(defaultSignup))
    else setIsMissing(true)
  }

  return (
    <form id="email-form" name="email-form" onSubmit={search}>
      <TextField
        id="shortCode"
        name="shortCode"
        className="join-code"
        autoComplete="off"
        maxLength={CODE_LENGTH}
        label={
          defaultGroupCodePlaceholder && isPlainJoinPage
            ? t(`common:imports.qvWeb.ui.pages.join.${defaultGroupCodePlaceholder}`)
            : t('common:imports.qvWeb.ui.pages.join.short_code_placeholder', 'Group code')
        }
        error={isMissing && !code && t('common:imports.qvWeb.ui.pages.join.code_missing', 'Please enter a group code.')}
        value={code}
        onChange={setCode}
      />
      {!hasGroup && !defaultCode && !isVisitor && (
        <p className="field-hint">
          {t('common:imports.qvWeb.ui.pages.join.no_group_membership', 'No code? Ask somebody in the group for an invitation.')}
        </p>
      )}
      {(defaultCode ? !disableInlinePrefilledSignupLink : !hasGroup && isVisitor) && (
        <p className="field-hint">
          {t('common:imports.qvWeb.ui.pages.join.prefilled_message', 'No code?')}{' '}
          <Link to={authLink(defaultCode ? defaultSignup : '/signup')} className="account-link">
            {t('common:imports.qvWeb.ui.pages.join.prefilled_link', 'Sign up without one')}
          </Link>
        </p>
      )}
      {!hasGroup && <Button type="submit">{t('common:global.next', 'Next')}</Button>}
    </form>
  )
}
