import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CheckmarkIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { useModal } from '../../../dsc/overlay/useModal'
import { type AnswerValue, answerTexts, type Question, toggleChoice } from './answers'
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
  // The user's own answer is kept apart from the options, because it may equal one of them while it is being typed.
  const [custom, setCustom] = useState(() => answerTexts(value).find((text) => !options.includes(text)) ?? '')
  const [chosen, setChosen] = useState(() => answerTexts(value).filter((text) => text !== custom))

  function answer(nextChosen: string[], nextCustom: string) {
    setChosen(nextChosen)
    setCustom(nextCustom)
    const texts = answerTexts([...new Set([...nextChosen, nextCustom])])
    onChange(selectMultiple ? texts : (texts[0] ?? ''))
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
                  onClick={() => (selectMultiple ? answer(toggleChoice(chosen, option), custom) : answer([option], ''))}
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
          value={custom}
          onChange={(text) => answer(selectMultiple ? chosen : [], text)}
        />
      )}
    </section>
  )
}
