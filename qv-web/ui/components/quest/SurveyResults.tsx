import { useId, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import './SurveyResults.css'
import type { SurveySection } from './surveySections'

const MAX_EXPANDED = 3

/** Questions with their answers. A long list is collapsed at first. */
export function SurveyResults({ sections }: { sections: readonly SurveySection[] }) {
  const { t } = useTranslation()
  const id = useId()
  const [isOpen, setIsOpen] = useState(false)
  const isLong = sections.length > MAX_EXPANDED
  return (
    <div className="survey-results-card">
      <dl id={id} className={isLong && !isOpen ? 'folded' : 'show-survey-sections'}>
        {sections.map((section, index) => (
          <Section key={`${index} ${section.prompt}`} {...section} />
        ))}
      </dl>
      {isLong && (
        <Button variant="quiet" size="small" aria-expanded={isOpen} aria-controls={id} onClick={() => setIsOpen(!isOpen)}>
          {isOpen ? t('common:show_less', 'Show less') : t('common:show_more', 'Show more')}
        </Button>
      )}
    </div>
  )
}

function Section({ type, prompt, values }: SurveySection) {
  if (type !== 'shortanswer' && type !== 'paragraph' && type !== 'dropdown') return null
  return (
    <div className={type}>
      <dt dir="auto">{prompt}</dt>
      {(type === 'dropdown' ? values : values.slice(0, 1)).map((value) => (
        <dd key={value} dir="auto">
          {value}
        </dd>
      ))}
    </div>
  )
}
