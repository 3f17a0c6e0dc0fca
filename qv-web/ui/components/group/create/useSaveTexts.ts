import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { isTextUnsaved } from '../../form/inputs/savedTexts'
import { useErrorToast } from '../../generic/useErrorToast'
import type { GroupAnswers } from './groupAnswers'

/**
 * Saves those texts of the template's cards that aren't saved yet, before the form's page is left. Each was sent when its field lost the
 * focus, but that may have failed, or may still take a while. Rejects if a text can't be saved.
 */
export function useSaveTexts() {
  const showError = useErrorToast()
  const [updateCard] = useUpdateCardMutation()
  return async ({ groupDynamicCards = {} }: GroupAnswers) => {
    // The others may have been rewritten or deleted in their section since.
    const texts = Object.entries(groupDynamicCards).filter(([cardID, text]) => isTextUnsaved(cardID, text))
    await Promise.all(texts.map(([cardID, body]) => updateCard({ variables: { cardID, body } }))).catch((error) => {
      showError(error)
      throw error
    })
  }
}
