import { useTranslation } from 'react-i18next'
import { UploadIcon } from '../../../dsc/icons'
import '../../../dsc/input/Field.css'
import type { FormInputProps } from '../formSchema'
import { fieldAttributes } from './fieldAttributes'

/** Shows the name of the chosen file. A native file input would forget it when the panel is shown again. */
export default function FileInput(props: FormInputProps<string>) {
  const { value, classes, onChange } = props
  const { t } = useTranslation()
  return (
    <label className={`text-field form-file ${classes.file ?? ''}`}>
      <UploadIcon />
      <span>{value?.split('\\').at(-1) || t('common:imports.qvWeb.ui.components.form.FileInput.choose', 'Choose a file')}</span>
      <input {...fieldAttributes(props)} type="file" onChange={({ target }) => onChange(target.value)} />
    </label>
  )
}
