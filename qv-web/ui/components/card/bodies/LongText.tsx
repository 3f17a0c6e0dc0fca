import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { getExcerpt } from '../cardText'
import './LongText.css'

interface LongTextProps {
  text: string
  /** Longer texts are shown as an excerpt. */
  maxLength?: number
  children(visibleText: string): ReactNode
}

/** Shows an excerpt of a long text, with a button for the rest. */
export function LongText({ text, maxLength, children }: LongTextProps) {
  const { t } = useTranslation()
  const [isWhole, setIsWhole] = useState(false)
  const isPrinting = useIsPrinting()
  const visibleText = isWhole || isPrinting ? text : getExcerpt(text, maxLength)
  return (
    <>
      {children(visibleText)}
      {visibleText !== text && (
        <button type="button" className="card-read-more" onClick={() => setIsWhole(true)}>
          {t('common:read_more', 'Read more')}
        </button>
      )}
    </>
  )
}
