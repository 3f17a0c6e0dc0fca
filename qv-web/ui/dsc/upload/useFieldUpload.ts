import { useState } from 'react'
import { useFileUpload } from './useFileUpload'

export interface FieldUploadProps {
  /** The field of the caller's form that gets the address. */
  target: string
  handleUpdateState(change: Record<string, string>): void
}

/** One file, chosen or dropped, whose address goes into a field of a form. */
export function useFieldUpload({ target, handleUpdateState }: FieldUploadProps, fileType: string) {
  const [uploadProgress, setUploadProgress] = useState(0)
  const { upload, handleFileSelect, isLoading, error } = useFileUpload({
    fileType,
    options: { onProgress: ({ totalPercent }) => setUploadProgress(totalPercent) },
    onFileSelected: () => setUploadProgress(0),
    onUpload: (url) => handleUpdateState({ [target]: url! }),
    onError: () => setUploadProgress(0),
  })

  function handleDrop(files: File[]) {
    if (files.every(({ name }) => name)) upload(files[0])
  }

  return { uploadProgress, isUploading: isLoading, error, handleDrop, handleFileSelect }
}
