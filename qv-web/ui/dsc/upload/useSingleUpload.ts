import { filestackClient } from 'qv-core/services/files/filestackClient'
import { logger } from 'qv-core/services/logger'
import { useState } from 'react'

const log = logger('dsc/upload/useSingleUpload')

interface SingleUpload {
  isUploading: boolean
  uploadProgress: number
  error?: Error
}

/** Uploads one file at a time, chosen in the file dialog or dropped, and hands its address to a field of the caller's form. */
export function useSingleUpload(accept: string, target: string, handleUpdateState: (change: Record<string, string>) => void) {
  const [state, setState] = useState<SingleUpload>({ isUploading: false, uploadProgress: 0 })

  async function upload(file: File) {
    setState({ isUploading: true, uploadProgress: 0 })
    try {
      const { url } = await filestackClient.upload(file, {
        onProgress: ({ totalPercent }) => setState({ isUploading: totalPercent < 100, uploadProgress: totalPercent }),
      })
      setState({ isUploading: false, uploadProgress: 100 })
      handleUpdateState({ [target]: url })
    } catch (error) {
      log.error('Filestack Upload Error', error)
      setState({ isUploading: false, uploadProgress: 0, error: error as Error })
    }
  }

  function handleDrop(files: File[]) {
    if (files.every(({ name }) => name)) upload(files[0])
  }

  function handleFileSelect(event?: { preventDefault(): void }) {
    event?.preventDefault()
    const input = Object.assign(document.createElement('input'), { type: 'file', accept })
    input.onchange = () => input.files?.length && upload(input.files[0])
    input.click()
  }

  return { ...state, handleDrop, handleFileSelect }
}
