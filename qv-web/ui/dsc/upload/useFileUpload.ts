import type { UploadedFile, UploadOptions } from 'qv-core/services/files/filestackClient'
import { logger } from 'qv-core/services/logger'
import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { use, useCallback, useEffect, useRef, useState } from 'react'
import { CloseGuardContext } from '../overlay/useCloseGuard'
import { downscaleImage } from './downscaleImage'
import { createFileField, openFileDialog } from './fileField'

const log = logger('dsc/upload/useFileUpload')

type Chosen = File | File[]

interface FileUploadProps {
  /** For several files `url` is undefined and `result` is an array. */
  onUpload?(url: string | undefined, files: Chosen, result: UploadedFile | UploadedFile[]): void
  onFileSelected?(files: Chosen): void
  onPhotoResized?(files: Chosen): void
  onError?(error: Error): void
  /** Pictures by default. iPhones only convert their photos to JPEG if the formats are listed, not for "image/*". */
  fileType?: string | readonly string[]
  options?: UploadOptions
  resizeBeforeUploading?: boolean
}

/** Uploads the files that the user selects. A new selection replaces an upload in progress. */
export function useFileUpload(props: FileUploadProps) {
  const [fileSelector, setFileSelector] = useState<HTMLInputElement>()
  const [isLoading, setIsLoading] = useState(false)
  const [error, setError] = useState<Error | null>(null)
  const { uploads } = use(CloseGuardContext)
  // An upload outlives many renders of its screen.
  const latest = useRef(props)
  latest.current = props
  const activeUpload = useRef<AbortController>(undefined)

  const upload = useCallback(
    async (files: Chosen) => {
      const { onFileSelected, options, resizeBeforeUploading } = latest.current
      activeUpload.current?.abort()
      const controller = new AbortController()
      activeUpload.current = controller
      onFileSelected?.(files)
      setError(null)
      setIsLoading(true)
      try {
        await uploads.run(async (send) => {
          if (resizeBeforeUploading) {
            if (!Array.isArray(files)) files = await downscaleImage(files)
            controller.signal.throwIfAborted()
            latest.current.onPhotoResized?.(files)
          }
          const results = await send([files].flat(), options)
          if (Array.isArray(files)) latest.current.onUpload?.(undefined, files, results)
          else latest.current.onUpload?.(results[0].url, files, results[0])
        }, controller)
      } catch (failure) {
        log.error('Filestack Upload Error', failure)
        setError(failure as Error)
        latest.current.onError?.(failure as Error)
      }
      if (activeUpload.current === controller) setIsLoading(false)
    },
    [uploads],
  )

  useEffect(() => {
    setFileSelector(
      createFileField(latest.current.fileType ?? ACCEPTED_IMAGE_TYPES, (files) => upload(files.length > 1 ? files : files[0])),
    )
  }, [upload])

  const handleFileSelect = useCallback(
    (event?: { preventDefault(): void }) => {
      event?.preventDefault()
      if (fileSelector) openFileDialog(fileSelector)
    },
    [fileSelector],
  )

  return { fileSelector, handleFileSelect, upload, isLoading, error }
}
