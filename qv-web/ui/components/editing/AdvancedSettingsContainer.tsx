import { type ReactNode, useId, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChevronDownIcon } from '../../dsc/icons'
import './AdvancedSettingsContainer.css'

interface AdvancedSettingsContainerProps {
  title?: string
  subtitle?: string
  children: ReactNode
}

/** A collapsible section for settings that are rarely changed. */
export function AdvancedSettingsContainer({ title, subtitle, children }: AdvancedSettingsContainerProps) {
  const { t } = useTranslation()
  const id = useId()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <section className={`advanced-settings ${isOpen ? 'open' : ''}`.trimEnd()}>
      <button type="button" aria-expanded={isOpen} aria-controls={id} onClick={() => setIsOpen(!isOpen)}>
        <strong>
          {title ??
            t('common:imports.qvWeb.ui.components.generic.editScreen.advancedSettingsContainer.advanced_settings', 'Advanced settings')}
        </strong>
        {subtitle}
        <ChevronDownIcon />
      </button>
      <div id={id} inert={!isOpen}>
        <div>{children}</div>
      </div>
    </section>
  )
}
