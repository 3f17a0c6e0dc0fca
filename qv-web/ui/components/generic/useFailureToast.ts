import { CombinedGraphQLErrors } from '@apollo/client'
import { useContext } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../dsc/toast/ToastProvider'

/** Says why the server refused something, or that it wasn't reached: `archiveCard(…).catch(sayFailure)`. */
export function useFailureToast() {
  const { t } = useTranslation()
  const { showToast } = useContext(ToastContext)
  return (error?: unknown) => {
    const refusal = CombinedGraphQLErrors.is(error) && error.errors[0]?.message
    showToast(refusal || t('common:action_failed', "That didn't work. Please try again."), null, 5000)
  }
}
