import type { CSSProperties } from 'react'
import { useTranslation } from 'react-i18next'
import { CheckmarkIcon } from '../../dsc/icons'
import './CreationProgressBar.css'

interface CreationProgressBarProps {
  value: number
  levels: number
  numberColor: string
  className?: string
}

export const PROGRESS_GREEN = '#219653'

const BAR_COLORS = [
  'linear-gradient(180deg, #FFBD06 0%, #CA9400 100%)',
  'linear-gradient(180deg, #AFD64D 0%, #009046 100%)',
  'linear-gradient(180deg, #0094F6 0%, #0355D8 100%)',
]

/** The number of completed levels. */
export function CreationProgressBar({ value, levels, numberColor, className = '' }: CreationProgressBarProps) {
  const { t } = useTranslation()
  return (
    <div
      className={`creation-progress-bar ${className}`.trimEnd()}
      role="progressbar"
      aria-label={t('common:quest.levels_done', 'Levels completed')}
      aria-valuenow={value}
      aria-valuemin={0}
      aria-valuemax={levels}
      style={{ '--circle-color': numberColor } as CSSProperties}
    >
      <span className="creation-progress-number">{value === levels ? <CheckmarkIcon size={16} strokeWidth={4} /> : value}</span>
      <span className="creation-progress-track">
        {Array.from({ length: levels }, (_, index) => (
          <span
            key={index}
            className={value > index ? undefined : 'hidden'}
            style={{ '--bar-color': BAR_COLORS[index % BAR_COLORS.length] } as CSSProperties}
          />
        ))}
      </span>
    </div>
  )
}
