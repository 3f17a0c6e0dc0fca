import { useState } from 'react'
import { CountedTextArea } from '../../dsc/input/CountedTextArea'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import { type ReportedTask, usePledgeReport } from './usePledgeReport'
import { usePledgeText } from './usePledgeText'

const LONGEST_NOTE = 2000

/** A task is done when something was written about it. */
export function PledgeNoteForm(task: ReportedTask) {
  const text = usePledgeText()
  const { closeModal } = useModal()
  const [note, setNote] = useState('')
  const [report, { isRunning }] = usePledgeReport(task, closeModal)
  return (
    <CenterModalHeaderFooter
      className="pledge-note"
      title={text('note_form.take_note', 'Add a note')}
      subtitle={task.pledge.label}
      buttonText={text('verification_submit', 'Send')}
      buttonDisabled={!note || isRunning}
      onClick={() => report({ supplement: { note } })}
    >
      <CountedTextArea
        name="note"
        value={note}
        handleChange={({ target }) => setNote(target.value)}
        maxCharacter={LONGEST_NOTE}
        minHeight={130}
        placeholder={text('note_form.placeholder', 'How did it go?')}
      />
    </CenterModalHeaderFooter>
  )
}
