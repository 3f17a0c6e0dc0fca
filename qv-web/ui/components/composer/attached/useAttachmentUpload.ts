import type { UploadedFile } from 'qv-core/services/files/filestackClient'
import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { use, useEffect, useRef, useState } from 'react'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFilePicker } from '../../../dsc/upload/useFilePicker'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import { type AttachedContent, addPictures, type Picture, type PictureContent } from './attachedContent'
import { AttachKind } from './attachKinds'

const { ATTACH_DOCUMENT, ATTACH_IMAGE, ATTACH_IMAGE_SQUARE } = AttachKind

const MAX_SQUARE_PICTURES = 10

export type UploadKind = PictureContent['type'] | typeof ATTACH_DOCUMENT

/** The preview data of files before they are uploaded. */
export interface UploadingFiles {
  pictures: readonly Picture[]
  names: readonly string[]
  percent: number
}

/** The type depends on the file that was chosen, as the file dialog's filter is only a suggestion. */
function getKind({ mimetype }: UploadedFile, requested: UploadKind): UploadKind {
  if (!ACCEPTED_IMAGE_TYPES.includes(mimetype)) return ATTACH_DOCUMENT
  return requested === ATTACH_DOCUMENT ? ATTACH_IMAGE : requested
}

/** The default title of a file is its name without the extension. */
const toTitle = (filename: string) => filename.replace(/\.[^.]+$/, '')

/** Selects files for a post, uploads them and attaches them. */
export function useAttachmentUpload(attach: (change: (current: AttachedContent | undefined) => AttachedContent) => void) {
  const { showToast } = use(ToastContext)
  const openPicker = useFilePicker()
  const requestedKind = useRef<UploadKind>(ATTACH_DOCUMENT)

  const [uploading, setUploading] = useState<UploadingFiles>()
  const pictures = uploading?.pictures
  useEffect(() => {
    return () => {
      for (const { url } of pictures ?? []) URL.revokeObjectURL(url)
    }
  }, [pictures])

  const { fileSelector, handleFileSelect, upload, isLoading } = useFileUpload({
    onFileSelected(chosen) {
      const files = [chosen].flat()
      const pictures = files.filter(({ type }) => ACCEPTED_IMAGE_TYPES.includes(type)).map((file) => ({ url: URL.createObjectURL(file) }))
      setUploading({ pictures, names: files.map(({ name }) => name), percent: 0 })
    },
    options: {
      onProgress: ({ totalPercent: percent }) => setUploading((current) => current && { ...current, percent }),
      onSkipped: (message) => showToast(message, null, 6000),
    },
    onUpload(_url, _chosen, result) {
      setUploading(undefined)
      const files = [result].flat()
      const kind = getKind(files[0], requestedKind.current)
      attach((current) =>
        kind === ATTACH_DOCUMENT
          ? { type: kind, data: { url: files[0].url, title: toTitle(files[0].filename) } }
          : addPictures(current, kind, files),
      )
    },
    onError({ message }) {
      setUploading(undefined)
      showToast(message, null, 6000)
    },
  })

  const chooseSquare = () =>
    openPicker({
      accept: ACCEPTED_IMAGE_TYPES,
      maxFiles: MAX_SQUARE_PICTURES,
      transformations: { crop: { aspectRatio: 1 } },
      onUploadDone: ({ filesUploaded }) => attach((current) => addPictures(current, ATTACH_IMAGE_SQUARE, filesUploaded)),
    })

  function chooseFiles(kind: UploadKind) {
    if (kind === ATTACH_IMAGE_SQUARE) return chooseSquare()
    if (!fileSelector || isLoading) return
    requestedKind.current = kind
    const isDocument = kind === ATTACH_DOCUMENT
    fileSelector.accept = (isDocument ? ACCEPTED_DOCUMENT_TYPES : ACCEPTED_IMAGE_TYPES).join()
    fileSelector.multiple = !isDocument
    handleFileSelect()
  }

  // Uploads run one after the other, as a new one would replace the one in progress.
  const queue = useRef<Promise<unknown>>(Promise.resolve())
  function addFiles(kind: UploadKind, files: File[]) {
    queue.current = queue.current.then(() => {
      requestedKind.current = kind
      return upload(files)
    })
  }
  return { chooseFiles, addFiles, uploading }
}
