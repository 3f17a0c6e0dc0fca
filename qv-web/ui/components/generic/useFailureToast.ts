import { CombinedGraphQLErrors } from '@apollo/client'
import { useContext } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../dsc/toast/ToastProvider'

/** Why something failed: the server's refusal, or that it wasn't reached. */
export function useFailureSentence() {
  const { t } = useTranslation()
  return (error?: unknown) =>
    (CombinedGraphQLErrors.is(error) && error.errors[0]?.message) || t('common:action_failed', "That didn't work. Please try again.")
}

/** Says a failure for a moment. `useChange` does it for what a person does. */
export function useFailureToast() {
  const { showToast } = useContext(ToastContext)
  const getSentence = useFailureSentence()
  return (error?: unknown) => {
    // Cut off on purpose: somebody has left, or it is asked again.
    if (error instanceof DOMException && error.name === 'AbortError') return
    const sentence = getSentence(error)
    // After an empty line follows the text of somebody else, which wants to be read.
    showToast(sentence, null, sentence.includes('\n\n') ? 60_000 : 5000)
  }
}
