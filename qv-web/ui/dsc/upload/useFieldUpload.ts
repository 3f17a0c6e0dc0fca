import { use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../toast/ToastProvider'
import { useFileUpload } from './useFileUpload'

export interface FieldUploadProps {
  /** The form field that gets the URL. */
  target: string
  handleUpdateState(change: Record<string, string>): void
}

/** Whether a file dialog that accepts "image/*,.pdf" would offer the file. */
const isOfType = ({ type, name }: File, accepted: string) =>
  accepted
    .split(',')
    .some((entry) => (entry.startsWith('.') ? name.toLowerCase().endsWith(entry) : type.startsWith(entry.replace(/\*.*/, ''))))

/** Uploads a selected or dropped file, and sets a form field to its URL. */
export function useFieldUpload({ target, handleUpdateState }: FieldUploadProps, fileType: string) {
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const [uploadProgress, setUploadProgress] = useState(0)
  const { upload, handleFileSelect, isLoading, error } = useFileUpload({
    fileType,
    options: { onProgress: ({ totalPercent }) => setUploadProgress(totalPercent) },
    onFileSelected: () => setUploadProgress(0),
    onUpload: (url) => handleUpdateState({ [target]: url! }),
    onError: () => setUploadProgress(0),
  })

  function handleDrop([file]: File[]) {
    if (isOfType(file, fileType)) upload(file)
    else showToast(t('common:wrong_file_type', "This kind of file can't be used here."), null, 6000)
  }

  return { uploadProgress, isUploading: isLoading, error, handleDrop, handleFileSelect }
}
