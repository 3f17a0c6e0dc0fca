import { LanguageSelect } from '../generic/languages'
import './LanguageChoice.css'
import { SelectFrame } from './SelectFrame'

interface LanguageChoiceProps {
  language: string
  /** Called once the person has confirmed it and the interface has changed. */
  onChange(language: string): void
}

export const LanguageChoice = ({ language, onChange }: LanguageChoiceProps) => (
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
