import type { EditConflict } from 'qv-core/client/editSaver'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { CopyIcon } from '../../dsc/icons'
import { ChoiceOption } from '../../dsc/input/ChoiceOption'
import { useCopyToClipboard } from '../../dsc/input/useCopyToClipboard'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import './ConflictDialog.css'

interface ConflictDialogProps {
  message: string
  conflicts: readonly EditConflict[]
  /** Called with the rejected version of each conflict, or without an argument if the user returns to the form. */
  resolve(rejected?: string[]): void
}

/** Shows both versions of each paragraph that two people have changed, and lets the user choose. */
export default function ConflictDialog({ message, conflicts, resolve }: ConflictDialogProps) {
  const { t } = useTranslation()
  const copy = useCopyToClipboard()
  const [chosen, setChosen] = useState<readonly (keyof EditConflict)[]>(conflicts.map(() => 'mine'))
  const versions = { mine: t('common:disputed.mine', 'Your version'), theirs: t('common:disputed.theirs', 'Saved in the meantime') }

  function save(event: FormEvent) {
    event.preventDefault()
    resolve(conflicts.map((conflict, index) => conflict[chosen[index] === 'mine' ? 'theirs' : 'mine']))
  }
  return (
    <form data-kept className="conflict-dialog" onSubmit={save}>
      <h2>{message}</h2>
      <p>
        {t(
          'common:disputed.explanation',
          'There are two versions of this part. Which one do you want to keep? Everything else will be saved with it.',
        )}
      </p>
      {conflicts.map((conflict, index) => (
        <div key={conflict.theirs} role="radiogroup" aria-label={message}>
          {(['mine', 'theirs'] as const).map((version) => (
            <section key={version}>
              <ChoiceOption
                type="radio"
                name={`version ${index}`}
                text={versions[version]}
                checked={chosen[index] === version}
                onChange={() => setChosen(chosen.with(index, version))}
              />
              <div dir="auto">
                <MarkdownText text={conflict[version]} />
              </div>
              <Button variant="quiet" size="small" icon={<CopyIcon size={16} />} onClick={() => copy(conflict[version])}>
                {t('common:copy', 'Copy')}
              </Button>
            </section>
          ))}
        </div>
      ))}
      <footer>
        <Button variant="secondary" onClick={() => resolve()}>
          {t('common:keep_writing', 'Keep writing')}
        </Button>
        <Button type="submit">{t('common:global.verbs.save', 'Save')}</Button>
      </footer>
    </form>
  )
}
