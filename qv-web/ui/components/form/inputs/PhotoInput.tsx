import { cssUrl } from 'qv-core/config/urls'
import { useContext } from 'react'
import { useTranslation } from 'react-i18next'
import { CameraIcon } from '../../../dsc/icons'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import type { FormInputProps } from '../formSchema'

export default function PhotoInput({ id, value, onChange, onLoading }: FormInputProps<string>) {
  const { t } = useTranslation()
  const { showToast } = useContext(ToastContext)
  const { handleFileSelect, isLoading } = useFileUpload({
    onFileSelected: () => onLoading(true),
    onUpload(url) {
      onChange(url)
      onLoading(false)
    },
    onError(error) {
      showToast(error.message, null, 6000)
      onLoading(false)
    },
  })
  return (
    <button
      id={id}
      type="button"
      className="form-photo"
      aria-label={t('common:imports.qvWeb.ui.components.form.PhotoInput.choose', 'Choose a photo')}
      aria-busy={isLoading}
      style={{ backgroundImage: value && cssUrl(value) }}
      onClick={handleFileSelect}
    >
      {!value && <CameraIcon />}
    </button>
  )
}
