import { useTranslation } from 'react-i18next'
import { RadioTags } from '../../../dsc/input/RadioTags'
import type { FormInputProps } from '../formSchema'

/** Who can find and see a group. Secret by default. */
export default function GroupLevelInput({ labelId, value = 'secret', onChange }: FormInputProps<string>) {
  const { t } = useTranslation()
  return (
    <div role="group" aria-labelledby={labelId}>
      <RadioTags
        target="settings.protectionLevel"
        options={[
          { value: 'public', text: t('common:global.adjectives.public', 'Public') },
          { value: 'private', text: t('common:global.adjectives.private', 'Private') },
          { value: 'secret', text: t('common:global.adjectives.secret', 'Secret') },
        ]}
        selected={value}
        handleRadio={(_target, level) => onChange(level)}
      />
    </div>
  )
}
