import { CombinedGraphQLErrors } from '@apollo/client'
import i18next from 'i18next'
import { useContext } from 'react'
import { ToastContext } from '../../dsc/toast/ToastProvider'

/** The server's error message, or a general one. Not a hook, so that list rows which never show an error don't pay for `useTranslation`. */
export const getErrorMessage = (error?: unknown) =>
  (CombinedGraphQLErrors.is(error) && error.errors[0]?.message) || i18next.t('common:action_failed', "That didn't work. Please try again.")

/** Shows an error in a toast. `useAction` already does this for actions of the user. */
export function useErrorToast() {
  const { showToast } = useContext(ToastContext)
  return (error?: unknown) => {
    // Aborted on purpose: the user has left the page, or the request was made again.
    if (error instanceof DOMException && error.name === 'AbortError') return
    const sentence = getErrorMessage(error)
    // After a blank line the message contains a text written by a user, which takes longer to read.
    showToast(sentence, null, sentence.includes('\n\n') ? 60_000 : 5000)
  }
}
