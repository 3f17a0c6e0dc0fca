import { LanguageSelect, offeredLanguages } from '../generic/languages'
import './LanguageChoice.css'
import { SelectFrame } from './SelectFrame'

interface LanguageChoiceProps {
  language: string
  /** Called once the person has confirmed it and the interface has changed. */
  onChange(language: string): void
}

export function LanguageChoice({ language, onChange }: LanguageChoiceProps) {
  if (offeredLanguages().length === 0) return null
  return (
    <SelectFrame className="language-choice">
      <LanguageSelect
        id="language"
        name="language"
        className="signup-select-field b-select language text-field"
        globeIcon
        enableSwitchLanguage
        value={language}
        handleChange={({ target }) => onChange(target.value)}
      />
    </SelectFrame>
  )
}
