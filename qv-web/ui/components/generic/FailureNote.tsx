import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import './FailureNote.css'

/** Why a form could not be saved, and after an empty line the text of somebody else that stands there by now. */
export function FailureNote({ children }: { children: string }) {
  const [sentence, ...theirs] = children.split('\n\n')
  return (
    <section role="alert" className="failure-note">
      <p>{sentence}</p>
      {theirs.length > 0 && <MarkdownText text={theirs.join('\n\n')} />}
    </section>
  )
}
