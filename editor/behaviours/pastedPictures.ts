import { Plugin } from 'prosemirror-state'
import { isStorableImage } from '../document/parsing/url'
import { ToastType, type UploadOptions } from '../editorTypes'
import { uploadImageFiles } from './imageUpload'

/** Images in pasted text get a URL that begins with this path until the text has been inserted. */
const PLACEHOLDER_PATH = '/pasted-picture/'

/** Decodes an image from a data URL. */
function decodeDataUrl(url: string): File | undefined {
  const [, type, extension, data] = /^data:(image\/([a-z]+)[\w+.-]*);base64,(.+)$/is.exec(url) ?? []
  if (!data) return undefined
  try {
    return new File([Uint8Array.from(atob(data), (byte) => byte.charCodeAt(0))], `pasted.${extension}`, { type })
  } catch {
    return undefined
  }
}

/** Uploads images contained in pasted text, and reports how many couldn't be read from the clipboard. */
export function pastedPicturesPlugin(options: UploadOptions): Plugin {
  const { uploadImage, onPictures, onShowToast, dictionary } = options
  let isPasted = false
  let pictures: File[] = []

  function extractPictures(html: string) {
    const document = new DOMParser().parseFromString(html, 'text/html')
    let unreadableCount = 0
    pictures = []
    for (const image of document.querySelectorAll('img')) {
      const url = image.getAttribute('src') ?? ''
      if (isStorableImage(url)) continue
      const picture = uploadImage || onPictures ? decodeDataUrl(url) : undefined
      if (picture) image.setAttribute('src', `${PLACEHOLDER_PATH}${pictures.push(picture) - 1}`)
      else unreadableCount += 1
    }
    if (unreadableCount > 0) onShowToast?.(dictionary.picturesLeft(unreadableCount), ToastType.Info)
    return pictures.length > 0 ? document.body.innerHTML : html
  }
  return new Plugin({
    props: {
      handleDOMEvents: {
        paste() {
          isPasted = true
          queueMicrotask(() => {
            isPasted = false
          })
        },
      },
      transformPastedHTML: (html) => (isPasted ? extractPictures(html) : html),
      handlePaste(view, event, slice) {
        const files = pictures
        pictures = []
        if (files.length === 0) return false
        const transaction = view.state.tr.replaceSelection(slice).setMeta('paste', true).setMeta('uiEvent', 'paste')
        const positions: [position: number, file: File][] = []
        transaction.doc.descendants(({ attrs }, position) => {
          const file = String(attrs.src).startsWith(PLACEHOLDER_PATH) && files[Number(attrs.src.slice(PLACEHOLDER_PATH.length))]
          if (file) positions.push([position - positions.length, file])
        })
        for (const [position] of positions) transaction.delete(position, position + 1)
        view.dispatch(transaction.scrollIntoView())
        if (uploadImage) for (const [position, file] of positions) uploadImageFiles(view, event, position, [file], options)
        else onPictures?.(files)
        return true
      },
    },
  })
}
