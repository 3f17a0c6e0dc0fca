import { useSubmitContentEditSuggestionMutation } from 'qv-core/graphql/card/generated/mutations'
import { useContext, useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import '../../../dsc/input/field.css'
import { GrowingTextArea } from '../../../dsc/input/GrowingTextArea'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { ContentCardView } from '../ContentCardView'
import type { CardScreenProps } from '../screens'
import './SuggestContentEdit.css'

/** Lets a reader say what should be changed in a card. */
export default function SuggestContentEdit({ card, close }: CardScreenProps) {
  const { showToast } = useContext(ToastContext)
  const [text, setText] = useState('')
  const [submitSuggestion, { loading, error }] = useSubmitContentEditSuggestionMutation()

  async function send() {
    try {
      await submitSuggestion({ variables: { cardId: card._id, text } })
    } catch {
      // The bar says it, and the text stays.
      return
    }
    showToast('Thank you! Your suggestion was sent successfully.', null, 5000)
    close()
  }

  return (
    <section className="suggest-content-edit">
      <LoaderBar isLoading={loading} error={error} />
      <header>
        <h2>Suggest a Content Edit</h2>
        <Button variant="quiet" onClick={close}>
          Cancel
        </Button>
      </header>
      <div className="suggest-content-preview" inert>
        <ContentCardView card={card} hideTopRightDropdown hideEngagement voteSettings="none" />
      </div>
      <GrowingTextArea
        autoFocus
        className="text-field"
        rows={3}
        autoComplete="off"
        maxLength={4000}
        placeholder="Enter your suggestion"
        aria-label="Enter your suggestion"
        value={text}
        onChange={({ target }) => setText(target.value)}
      />
      <Button loading={loading} onClick={send}>
        Send Suggestion
      </Button>
    </section>
  )
}
