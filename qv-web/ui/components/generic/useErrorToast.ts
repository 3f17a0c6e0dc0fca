import { CombinedGraphQLErrors } from '@apollo/client'
import i18next from 'i18next'
import { useContext } from 'react'
import { ToastContext } from '../../dsc/toast/ToastProvider'

/** Why something failed: the server's refusal, or that it wasn't reached. Most rows of a list can fail, and few do. */
export const getErrorMessage = (error?: unknown) =>
  (CombinedGraphQLErrors.is(error) && error.errors[0]?.message) || i18next.t('common:action_failed', "That didn't work. Please try again.")

/** Says a failure for a moment. `useAction` does it for what a person does. */
export function useErrorToast() {
  const { showToast } = useContext(ToastContext)
  return (error?: unknown) => {
    // Cut off on purpose: somebody has left, or it is asked again.
    if (error instanceof DOMException && error.name === 'AbortError') return
    const sentence = getErrorMessage(error)
    // After an empty line follows the text of somebody else, which wants to be read.
    showToast(sentence, null, sentence.includes('\n\n') ? 60_000 : 5000)
  }
}
