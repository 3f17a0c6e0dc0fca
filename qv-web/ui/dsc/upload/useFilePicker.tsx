import type { UploadedFile } from 'qv-core/services/files/filestackClient'
import { logger } from 'qv-core/services/logger'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { CloseGuardContext } from '../overlay/useCloseGuard'
import { useModal } from '../overlay/useModal'
import { ToastContext } from '../toast/ToastProvider'
import { FileCropper } from './FileCropper'
import { createFileField, openFileDialog } from './fileField'
import type { Uploads } from './uploads'

const log = logger('dsc/upload/useFilePicker')

export interface FilePickerOptions {
  accept?: string | readonly string[]
  maxFiles?: number
  transformations?: { crop?: { aspectRatio: number } }
  onUploadDone(result: { filesUploaded: UploadedFile[] }): void
}

/** Opens the file dialog, lets the user crop pictures if the caller wants it, and uploads them. */
export function useFilePicker() {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { showToast } = use(ToastContext)
  const { uploads } = use(CloseGuardContext)

  return function openPicker({ accept = [], maxFiles = 1, transformations, onUploadDone }: FilePickerOptions) {
    async function upload(files: File[], { run }: Uploads) {
      try {
        const options = { onSkipped: (message: string) => showToast(message, null, 6000) }
        await run(async (send) => onUploadDone({ filesUploaded: await send(files, options) }))
        return true
      } catch (error) {
        log.error('Filestack Upload Error', error)
        showToast((error as Error).message, null, 6000)
        return false
      }
    }

    const field = createFileField(accept, (chosen) => {
      const files = chosen.slice(0, maxFiles)
      if (files.length < chosen.length)
        showToast(t('common:too_many_files', 'Only the first {{count}} files were added.', { count: maxFiles }), null, 6000)
      const crop = transformations?.crop
      if (crop) newModal(<FileCropper files={files} aspectRatio={crop.aspectRatio} upload={upload} />)
      else upload(files, uploads)
    })
    field.multiple = maxFiles > 1
    openFileDialog(field)
  }
}
