import { isTranslated, TRANSLATED_LANGUAGES } from 'qv-core/config/languages'
import { LANGUAGE_NAMES } from 'qv-core/rules/languageNames'
import { GlobeIcon } from 'qv-web/ui/dsc/icons'
import { type ChangeEvent, type ChangeEventHandler, useState } from 'react'
import { useTranslation } from 'react-i18next'

export { getWhitelabelVerbage } from './whitelabelVerbage'
export { LANGUAGE_NAMES }

export const isSupportedLanguage = (code: string | null | undefined): code is string =>
  Boolean(code) && code !== '-none-' && Object.hasOwn(LANGUAGE_NAMES, code!)

/** The languages in which there is something to read. A choice of one is none. */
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
  /** Asks whether to switch the interface to the chosen language, and reports only a choice that was confirmed. */
  enableSwitchLanguage?: boolean
  globeIcon?: boolean
}

export function LanguageSelect({ value = '-none-', handleChange, enableSwitchLanguage, globeIcon, ...attributes }: LanguageSelectProps) {
  const { t, i18n } = useTranslation()
  const [asked, setAsked] = useState<string>()

  /** The question is worded in the chosen language, whose texts have to come first. */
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
    // The select keeps showing the choice, so that the event still tells it afterwards.
    setAsked(code)
    if (await confirmChoice(code)) handleChange(Object.assign(event, { currentTarget: event.target }))
    setAsked(undefined)
  }

  return (
    <>
      {globeIcon && <GlobeIcon className="language-globe-image" />}
      <select {...attributes} aria-label="language selector" value={asked ?? value} onChange={choose}>
        {['-none-', ...offeredLanguages()].map((code) => (
          <option key={code} value={code}>
            {t(`common:languages.names.${code}`, LANGUAGE_NAMES[code])}
          </option>
        ))}
      </select>
    </>
  )
}
