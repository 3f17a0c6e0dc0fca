import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CheckmarkIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { useModal } from '../../../dsc/overlay/useModal'
import { type AnswerValue, answerTexts, customAnswer, type Question, setCustomAnswer, toggleChoice } from './answers'
import './ChoiceList.css'

interface ChoiceListProps {
  question: Question
  value: AnswerValue | undefined
  /** Called on each change; the list stays open. */
  onChange(value: AnswerValue): void
}

/** The options of a question, shown in a modal. */
export function ChoiceList({ question, value, onChange }: ChoiceListProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const { prompt, selectMultiple, allowOther, translatedOptions } = question
  const options = question.options ?? []
  const [chosen, setChosen] = useState(() => answerTexts(value))

  function choose(next: string[]) {
    setChosen(next)
    onChange(selectMultiple ? next : (next[0] ?? ''))
  }

  return (
    <section className="choice-list">
      <header>
        <h3>{prompt}</h3>
        <Button size="small" onClick={closeModal}>
          {t('common:global.done', 'Done')}
        </Button>
      </header>
      <ul>
        {options.map(
          (option, index) =>
            // Questions that were saved earlier may have empty options.
            option.trim() && (
              <li key={option}>
                <button
                  type="button"
                  aria-pressed={chosen.includes(option)}
                  onClick={() => choose(selectMultiple ? toggleChoice(chosen, option) : [option])}
                >
                  {(selectMultiple && translatedOptions?.[index]) || option}
                  <CheckmarkIcon />
                </button>
              </li>
            ),
        )}
      </ul>
      {allowOther && (
        <TextField
          placeholder={t('common:other', 'Other...')}
          value={customAnswer(chosen, options) ?? ''}
          onChange={(text) => choose(setCustomAnswer(selectMultiple ? chosen : [], options, text))}
        />
      )}
    </section>
  )
}
