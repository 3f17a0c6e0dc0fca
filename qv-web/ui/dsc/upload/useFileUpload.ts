import { filestackClient, type UploadedFile, type UploadOptions } from 'qv-core/services/files/filestackClient'
import { logger } from 'qv-core/services/logger'
import { useCallback, useEffect, useRef, useState } from 'react'
import { downscaleImage } from './downscaleImage'
import { useUploadReport } from './uploadsBelow'

const log = logger('dsc/upload/useFileUpload')

type Chosen = File | File[]

interface FileUploadProps {
  /** For several files the address is absent and the result is the list of results. */
  onUpload?(url: string | undefined, files: Chosen, result: UploadedFile | UploadedFile[]): void
  onFileSelected?(files: Chosen): void
  onPhotoResized?(files: Chosen): void
  onError?(error: Error): void
  fileType?: string | readonly string[]
  options?: UploadOptions
  resizeBeforeUploading?: boolean
}

/** Uploads what the person chooses in a file input that never stands on the page. */
export function useFileUpload(props: FileUploadProps) {
  const [fileSelector, setFileSelector] = useState<HTMLInputElement>()
  const [isLoading, setIsLoading] = useState(false)
  const [error, setError] = useState<Error | null>(null)
  useUploadReport(isLoading)
  // An upload outlives many renderings of its screen.
  const latest = useRef(props)
  latest.current = props

  const upload = useCallback(async (files: Chosen) => {
    const { onFileSelected, options, resizeBeforeUploading } = latest.current
    onFileSelected?.(files)
    setError(null)
    setIsLoading(true)
    try {
      if (resizeBeforeUploading) {
        if (!Array.isArray(files)) files = await downscaleImage(files)
        latest.current.onPhotoResized?.(files)
      }
      const result = Array.isArray(files) ? await filestackClient.multiupload(files, options) : await filestackClient.upload(files, options)
      latest.current.onUpload?.(Array.isArray(result) ? undefined : result.url, files, result)
    } catch (failure) {
      log.error('Filestack Upload Error', failure)
      setError(failure as Error)
      latest.current.onError?.(failure as Error)
    }
    setIsLoading(false)
  }, [])

  useEffect(() => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = [latest.current.fileType ?? 'image/*'].flat().join(',')
    input.onchange = () => {
      const files = [...(input.files ?? [])]
      // Choosing the same file again is a change too.
      input.value = ''
      if (files.length > 0) upload(files.length > 1 ? files : files[0])
    }
    setFileSelector(input)
  }, [upload])

  const handleFileSelect = useCallback(
    (event?: { preventDefault(): void }) => {
      event?.preventDefault()
      fileSelector?.click()
    },
    [fileSelector],
  )

  return { fileSelector, handleFileSelect, upload, isLoading, error }
}
