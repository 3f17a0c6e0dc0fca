import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { type Dispatch, type SetStateAction, useContext, useRef } from 'react'
import { ToastContext } from '../toast/ToastProvider'
import type { ImageUploadState } from './imageUploadState'
import { useFileUpload } from './useFileUpload'

/** Lets the user select a picture, and keeps the caller's state in step with its upload. */
export function useImageUpload(setState: Dispatch<SetStateAction<ImageUploadState>>, onUploaded?: (url: string) => void) {
  const { showToast } = useContext(ToastContext)
  const lastUploaded = useRef<ImageUploadState>(undefined)

  const { handleFileSelect } = useFileUpload({
    fileType: ACCEPTED_IMAGE_TYPES,
    resizeBeforeUploading: true,
    onFileSelected(file) {
      const image = URL.createObjectURL(file as File)
      setState((previous) => {
        if (!previous.loading) lastUploaded.current = previous
        return { image, loading: { type: 'resizing' } }
      })
    },
    onPhotoResized: (file) => setState({ image: URL.createObjectURL(file as File), loading: { type: 'uploading' } }),
    options: {
      onProgress: ({ totalPercent }) => setState(({ image }) => ({ image, loading: { type: 'uploading', progress: totalPercent } })),
    },
    onUpload(url) {
      setState({ image: url! })
      onUploaded?.(url!)
    },
    onError(error) {
      setState((failed) => lastUploaded.current ?? { image: failed.image })
      showToast(error.message, null, 6000)
    },
  })

  return handleFileSelect
}
