import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import type { ReactNode } from 'react'
import { LoaderBar } from '../feedback/LoaderBar'
import { DragAndDrop } from './DragAndDrop'
import { type FieldUploadProps, useFieldUpload } from './useFieldUpload'

interface FileUploaderProps extends FieldUploadProps {
  mimeType?: string
  render(upload: { uploadProgress: number; isUploading: boolean; handleFileSelect(event?: { preventDefault(): void }): void }): ReactNode
}

/** An upload field whose appearance is up to the caller. */
export function FileUploader({ mimeType = ACCEPTED_IMAGE_TYPES.join(), render, ...field }: FileUploaderProps) {
  const { error, handleDrop, ...upload } = useFieldUpload(field, mimeType)
  return (
    <>
      <LoaderBar isLoading={upload.isUploading} error={error} />
      <DragAndDrop handleDrop={handleDrop}>{render(upload)}</DragAndDrop>
    </>
  )
}
