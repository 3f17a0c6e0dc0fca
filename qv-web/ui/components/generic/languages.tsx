import { isTranslated, TRANSLATED_LANGUAGES } from 'qv-core/config/languages'
import { LANGUAGE_NAMES } from 'qv-core/rules/languageNames'
import { GlobeIcon } from 'qv-web/ui/dsc/icons'
import { type ChangeEvent, type ChangeEventHandler, useState } from 'react'
import { useTranslation } from 'react-i18next'

export { getWhitelabelVerbage } from './whitelabelVerbage'
export { LANGUAGE_NAMES }

export const isSupportedLanguage = (code: string | null | undefined): code is string =>
  Boolean(code) && code !== '-none-' && Object.hasOwn(LANGUAGE_NAMES, code!)

/** The languages with translations. Empty if there is only one, as there is nothing to choose. */
export function offeredLanguages(): string[] {
  const hasTexts = (code: string) => isTranslated() || TRANSLATED_LANGUAGES.includes(code.split('-')[0])
  const offered = Object.keys(LANGUAGE_NAMES).filter((code) => isSupportedLanguage(code) && hasTexts(code))
  return offered.length > 1 ? offered : []
}

interface LanguageSelectProps {
  value?: string
  handleChange: ChangeEventHandler<HTMLSelectElement>
  id?: string
  name?: string
  className?: string
  /** Offers to switch the interface to the chosen language too, and reports the choice only if the user agrees. */
  enableSwitchLanguage?: boolean
  globeIcon?: boolean
}

export function LanguageSelect({ value = '-none-', handleChange, enableSwitchLanguage, globeIcon, ...attributes }: LanguageSelectProps) {
  const { t, i18n } = useTranslation()
  const [pendingChoice, setPendingChoice] = useState<string>()

  /** The question is asked in the chosen language, so its texts are loaded first. */
  async function confirmChoice(code: string) {
    await i18n.loadLanguages(code)
    const translate = i18n.getFixedT(code)
    const name = translate(`common:languages.names.${code}`, LANGUAGE_NAMES[code])
    if (!window.confirm(`${translate('common:you_selected', 'You selected')}: ${name}`)) return false
    await i18n.changeLanguage(code)
    return true
  }

  async function choose(event: ChangeEvent<HTMLSelectElement>) {
    const code = event.target.value
    if (!enableSwitchLanguage) return handleChange(event)
    if (!isSupportedLanguage(code)) return
    // Keep showing the choice while the question is open, as the handler reads it from the select element.
    setPendingChoice(code)
    // React has cleared `currentTarget` by the time the user answers.
    if (await confirmChoice(code)) handleChange(Object.assign(event, { currentTarget: event.target }))
    setPendingChoice(undefined)
  }

  return (
    <>
      {globeIcon && <GlobeIcon className="language-globe-image" />}
      <select {...attributes} aria-label="language selector" value={pendingChoice ?? value} onChange={choose}>
        {['-none-', ...offeredLanguages()].map((code) => (
          <option key={code} value={code}>
            {t(`common:languages.names.${code}`, LANGUAGE_NAMES[code])}
          </option>
        ))}
      </select>
    </>
  )
}
