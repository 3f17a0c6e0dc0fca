import { useTranslation } from 'react-i18next'
import { ToggleButton } from '../../../dsc/input/ToggleButton'
import type { FormInputProps } from '../formSchema'

export default function ToggleInput({ id, name, labelId, value = false, onChange }: FormInputProps<boolean>) {
  const { t } = useTranslation()
  return (
    <ToggleButton
      id={id}
      name={name}
      aria-labelledby={labelId}
      toggleValue={value}
      onOption={t('common:global.on_caps', 'ON')}
      offOption={t('common:global.off_caps', 'OFF')}
      handleToggle={(_event, isOn) => onChange(isOn)}
    />
  )
}
