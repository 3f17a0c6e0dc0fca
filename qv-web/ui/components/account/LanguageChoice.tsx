import { Field } from '../../dsc/input/Field'
import { LanguageSelect, offeredLanguages } from '../generic/languages'

interface LanguageChoiceProps {
  language: string
  /** Called after the person has confirmed the language and the interface has switched to it. */
  onChange(language: string): void
}

export function LanguageChoice({ language, onChange }: LanguageChoiceProps) {
  if (offeredLanguages().length === 0) return null
  return (
    <Field id="language">
      {({ id }) => (
        <LanguageSelect
          id={id}
          name="language"
          className="text-field"
          globeIcon
          enableSwitchLanguage
          value={language}
          handleChange={({ target }) => onChange(target.value)}
        />
      )}
    </Field>
  )
}
