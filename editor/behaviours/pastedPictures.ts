import { Plugin } from 'prosemirror-state'
import { isStorableImage } from '../document/reading/address'
import { ToastType, type UploadOptions } from '../editorTypes'
import { uploadImageFiles } from './imageUpload'

/** Stands where a picture was, until the text has found its place. */
const MARK = '/pasted-picture/'

/** The picture that an address holds itself. */
function heldPicture(address: string): File | undefined {
  const [, type, extension, data] = /^data:(image\/([a-z]+)[\w+.-]*);base64,(.+)$/is.exec(address) ?? []
  if (!data) return undefined
  try {
    return new File([Uint8Array.from(atob(data), (byte) => byte.charCodeAt(0))], `pasted.${extension}`, { type })
  } catch {
    return undefined
  }
}

/** Uploads the pictures that come with a pasted text, and says how many its program has kept. */
export function pastedPictures(options: UploadOptions): Plugin {
  const { uploadImage, onPictures, onShowToast, dictionary } = options
  let isPasted = false
  let pictures: File[] = []

  function take(html: string) {
    const document = new DOMParser().parseFromString(html, 'text/html')
    let left = 0
    pictures = []
    for (const image of document.querySelectorAll('img')) {
      const address = image.getAttribute('src') ?? ''
      if (isStorableImage(address)) continue
      const picture = uploadImage || onPictures ? heldPicture(address) : undefined
      if (picture) image.setAttribute('src', `${MARK}${pictures.push(picture) - 1}`)
      else left += 1
    }
    if (left > 0) onShowToast?.(dictionary.picturesLeft(left), ToastType.Info)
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
      transformPastedHTML: (html) => (isPasted ? take(html) : html),
      handlePaste(view, event, slice) {
        const files = pictures
        pictures = []
        if (files.length === 0) return false
        const transaction = view.state.tr.replaceSelection(slice).setMeta('paste', true).setMeta('uiEvent', 'paste')
        const places: [place: number, file: File][] = []
        transaction.doc.descendants(({ attrs }, place) => {
          const file = String(attrs.src).startsWith(MARK) && files[Number(attrs.src.slice(MARK.length))]
          if (file) places.push([place - places.length, file])
        })
        for (const [place] of places) transaction.delete(place, place + 1)
        view.dispatch(transaction.scrollIntoView())
        if (uploadImage) for (const [place, file] of places) uploadImageFiles(view, event, place, [file], options)
        else onPictures?.(files)
        return true
      },
    },
  })
}
