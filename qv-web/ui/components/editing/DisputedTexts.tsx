import type { Dispute } from 'qv-core/client/savingEdits'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { CopyIcon } from '../../dsc/icons'
import { ChoiceOption } from '../../dsc/input/ChoiceOption'
import { useCopyToClipboard } from '../../dsc/input/useCopyToClipboard'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import './DisputedTexts.css'

interface DisputedTextsProps {
  message: string
  disputes: readonly Dispute[]
  /** Gets the versions that may go; none when the person goes on writing. */
  answer(gone?: string[]): void
}

/** Shows the paragraphs that two have changed in both versions, and lets somebody choose. */
export default function DisputedTexts({ message, disputes, answer }: DisputedTextsProps) {
  const { t } = useTranslation()
  const copy = useCopyToClipboard()
  const [taken, setTaken] = useState<readonly (keyof Dispute)[]>(disputes.map(() => 'mine'))
  const versions = { mine: t('common:disputed.mine', 'Your version'), theirs: t('common:disputed.theirs', 'Saved meanwhile') }

  function save(event: FormEvent) {
    event.preventDefault()
    answer(disputes.map((dispute, place) => dispute[taken[place] === 'mine' ? 'theirs' : 'mine']))
  }
  return (
    <form data-kept className="disputed-texts" onSubmit={save}>
      <h2>{message}</h2>
      <p>{t('common:disputed.explanation', 'The same place was changed twice. Which version shall stay? Everything else is kept.')}</p>
      {disputes.map((dispute, place) => (
        <div key={dispute.theirs} role="radiogroup" aria-label={message}>
          {(['mine', 'theirs'] as const).map((version) => (
            <section key={version}>
              <ChoiceOption
                type="radio"
                name={`version ${place}`}
                text={versions[version]}
                checked={taken[place] === version}
                onChange={() => setTaken(taken.with(place, version))}
              />
              <div dir="auto">
                <MarkdownText text={dispute[version]} />
              </div>
              <Button variant="quiet" size="small" icon={<CopyIcon size={16} />} onClick={() => copy(dispute[version])}>
                {t('common:copy', 'Copy')}
              </Button>
            </section>
          ))}
        </div>
      ))}
      <footer>
        <Button variant="secondary" onClick={() => answer()}>
          {t('common:keep_writing', 'Keep writing')}
        </Button>
        <Button type="submit">{t('common:global.verbs.save', 'Save')}</Button>
      </footer>
    </form>
  )
}
