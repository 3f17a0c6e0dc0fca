import { filestackClient, type UploadedFile } from 'qv-core/services/files/filestackClient'
import { logger } from 'qv-core/services/logger'
import { useContext } from 'react'
import { useModal } from '../overlay/useModal'
import { ToastContext } from '../toast/ToastProvider'
import { FileCropper } from './FileCropper'

const log = logger('dsc/upload/useFilePicker')

export interface FilePickerOptions {
  accept?: string | readonly string[]
  maxFiles?: number
  transformations?: { crop?: { aspectRatio: number } }
  onUploadDone(result: { filesUploaded: UploadedFile[] }): void
}

/** Opens the file dialog, lets the person crop the pictures when the caller asks for it, and uploads them. */
export function useFilePicker() {
  const { newModal } = useModal()
  const { showToast } = useContext(ToastContext)

  return function openPicker({ accept = [], maxFiles = 1, transformations, onUploadDone }: FilePickerOptions) {
    async function upload(files: File[]) {
      try {
        onUploadDone({ filesUploaded: await filestackClient.multiupload(files) })
        return true
      } catch (error) {
        log.error('Filestack Upload Error', error)
        showToast((error as Error).message, null, 6000)
        return false
      }
    }

    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept: [accept].flat().join(','),
      multiple: maxFiles > 1,
    })
    input.onchange = () => {
      const files = [...(input.files ?? [])].slice(0, maxFiles)
      const crop = transformations?.crop
      if (crop) newModal(<FileCropper files={files} aspectRatio={crop.aspectRatio} upload={upload} />)
      else upload(files)
    }
    input.click()
  }
}
