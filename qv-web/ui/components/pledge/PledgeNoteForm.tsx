import { CountedTextArea } from '../../dsc/input/CountedTextArea'
import { useDraftState } from '../editing/FormDraft'
import { ProofForm } from './ProofForm'
import type { ReportedTask } from './usePledgeReport'
import { usePledgeText } from './usePledgeText'

const MAX_NOTE_LENGTH = 2000

/** Reports a task with a note as proof. */
export function PledgeNoteForm(task: ReportedTask) {
  const text = usePledgeText()
  const [note, setNote] = useDraftState('note', '')
  return (
    <ProofForm
      task={task}
      className="pledge-note"
      title={text('note_form.take_note', 'Add a note')}
      buttonText={text('verification_submit', 'Send')}
      supplement={note ? { note } : null}
    >
      <CountedTextArea
        name="note"
        value={note}
        handleChange={({ target }) => setNote(target.value)}
        maxCharacter={MAX_NOTE_LENGTH}
        minHeight={130}
        placeholder={text('note_form.placeholder', 'How did it go?')}
      />
    </ProofForm>
  )
}
