import { useSubmitContentEditSuggestionMutation } from 'qv-core/graphql/card/generated/mutations'
import { useContext } from 'react'
import { Button } from '../../../dsc/button/Button'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { TextField } from '../../../dsc/input/TextField'
import { useGuardedClose } from '../../../dsc/overlay/useCloseGuard'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useDraftState } from '../../editing/FormDraft'
import { useAction } from '../../generic/useAction'
import { ContentCardView } from '../ContentCardView'
import type { CardScreenProps } from '../screens'
import './SuggestContentEdit.css'

/** Sends a suggested change to the people who can edit the card. */
export default function SuggestContentEdit({ card, close }: CardScreenProps) {
  const { showToast } = useContext(ToastContext)
  const leave = useGuardedClose(close)
  const [text, setText] = useDraftState('text', '')
  const [submitSuggestion] = useSubmitContentEditSuggestionMutation()

  const [send, { isRunning }] = useAction(async () => {
    await submitSuggestion({ variables: { cardId: card._id, text } })
    showToast('Thank you! Your suggestion was sent successfully.', null, 5000)
    close()
  })

  return (
    <section className="suggest-content-edit">
      <LoaderBar isLoading={isRunning} />
      <header>
        <h2>Suggest a Content Edit</h2>
        <Button variant="quiet" onClick={leave}>
          Cancel
        </Button>
      </header>
      <div className="suggest-content-preview" inert>
        <ContentCardView card={card} hideTopRightDropdown hideEngagement hideResources voteSettings="none" />
      </div>
      <TextField
        autoFocus
        rows={3}
        autoComplete="off"
        maxLength={4000}
        placeholder="Enter your suggestion"
        value={text}
        onChange={setText}
      />
      <Button loading={isRunning} onClick={send}>
        Send Suggestion
      </Button>
    </section>
  )
}
