import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { AccountNotice } from '../AccountNotice'

/** A form's message about its input, or about the progress of its request. */
export function useRequestNotice() {
  const { t } = useTranslation()
  const [notice, setNotice] = useState<{ text: string; isError?: boolean }>()

  /** Returns whether the request succeeded. */
  async function trackRequest(request: Promise<unknown>, pendingText: string, doneText: string) {
    setNotice({ text: pendingText })
    try {
      await request
      setNotice({ text: doneText })
      return true
    } catch (requestError) {
      const error = (requestError as Error).message
      setNotice({ text: t('common:imports.qvWeb.ui.pages.login.loginForm.forgot_pw_err', '{{error}}', { error }), isError: true })
      return false
    }
  }

  return {
    notice: notice && <AccountNotice isError={notice.isError}>{notice.text}</AccountNotice>,
    showError: (text: string) => setNotice({ text, isError: true }),
    trackRequest,
  }
}
