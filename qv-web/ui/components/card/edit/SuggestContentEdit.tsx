import { useSubmitContentEditSuggestionMutation } from 'qv-core/graphql/card/generated/mutations'
import { useContext, useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import '../../../dsc/input/field.css'
import { GrowingTextArea } from '../../../dsc/input/GrowingTextArea'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useChange } from '../../generic/useChange'
import { ContentCardView } from '../ContentCardView'
import type { CardScreenProps } from '../screens'
import './SuggestContentEdit.css'

/** Lets a reader say what should be changed in a card. */
export default function SuggestContentEdit({ card, close }: CardScreenProps) {
  const { showToast } = useContext(ToastContext)
  const [text, setText] = useState('')
  const [submitSuggestion] = useSubmitContentEditSuggestionMutation()

  const [send, { isRunning }] = useChange(async () => {
    await submitSuggestion({ variables: { cardId: card._id, text } })
    showToast('Thank you! Your suggestion was sent successfully.', null, 5000)
    close()
  })

  return (
    <section className="suggest-content-edit">
      <LoaderBar isLoading={isRunning} />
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
      <Button loading={isRunning} onClick={send}>
        Send Suggestion
      </Button>
    </section>
  )
}
