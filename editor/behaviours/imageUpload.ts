import { type EditorState, Plugin, PluginKey } from 'prosemirror-state'
import { Decoration, DecorationSet, type EditorView } from 'prosemirror-view'
import { ToastType, type UploadOptions } from '../editorTypes'

/** Moves the previews of a batch to `pos`. Without `pos` it removes them, because all images have been uploaded. */
type PlaceholderAction = { id: object; previews: HTMLElement; pos?: number }

const key = new PluginKey<DecorationSet>('image-uploads')

function preview(file: File) {
  const element = document.createElement('div')
  const image = document.createElement('img')
  element.className = 'image placeholder'
  image.src = URL.createObjectURL(file)
  image.alt = ''
  image.onload = image.onerror = () => URL.revokeObjectURL(image.src)
  element.append(image)
  return element
}

/** Shows previews while images are being uploaded. Text typed meanwhile comes after them. */
export const imageUploadPlaceholders = new Plugin<DecorationSet>({
  key,
  state: {
    init: () => DecorationSet.empty,
    apply: (transaction, set) => {
      const mapped = set.map(transaction.mapping, transaction.doc)
      const action: PlaceholderAction | undefined = transaction.getMeta(key)
      if (!action) return mapped
      const { id, previews, pos } = action
      const others = mapped.remove(mapped.find(undefined, undefined, (spec) => spec.id === id))
      return pos === undefined ? others : others.add(transaction.doc, [Decoration.widget(pos, previews, { id, side: -1 })])
    },
  },
  props: {
    decorations(state) {
      return this.getState(state)
    },
  },
})

export function findPlaceholder(state: EditorState, id: object): number | null {
  return key.getState(state)?.find(undefined, undefined, (spec) => spec.id === id)[0]?.from ?? null
}

const isImage = (file: File) => /image/i.test(file.type)

/** Files that were dropped, or chosen in a file input. */
export function filesFromEvent(event: Event): File[] {
  if (event instanceof DragEvent && event.dataTransfer) return [...event.dataTransfer.files]
  return event.target instanceof HTMLInputElement ? [...(event.target.files ?? [])] : []
}

/** Uploads images in parallel. Each is inserted as soon as it and those before it have been uploaded, so they stay in order. */
export async function uploadImageFiles(view: EditorView, event: Event, position: number, files: File[], options: UploadOptions) {
  const { uploadImage, onImageUploadStart, onImageUploadStop, onShowToast, dictionary } = options
  const images = files.filter(isImage)
  if (!images.length) return
  if (!uploadImage) return console.warn('uploadImage callback must be defined to handle image uploads.')
  event.preventDefault()
  onImageUploadStart?.()
  const upload = async (file: File) => {
    try {
      const src = await uploadImage(file)
      if (!src) throw new Error('The upload returned no URL')
      return src
    } catch (error) {
      console.error(error)
      onShowToast?.(dictionary.imageUploadError, ToastType.Error)
    }
  }
  const id = {}
  const previews = document.createElement('span')
  previews.append(...images.map(preview))
  const movePreviews = (pos?: number, transaction = view.state.tr) => view.dispatch(transaction.setMeta(key, { id, previews, pos }))
  movePreviews(position)
  for (const uploaded of images.map(upload)) {
    const src = await uploaded
    if (view.isDestroyed) continue
    previews.firstChild!.remove()
    const pos = findPlaceholder(view.state, id)
    if (!src || pos === null) continue
    const transaction = view.state.tr.insert(pos, view.state.schema.nodes.image.create({ src }))
    movePreviews(transaction.mapping.map(pos), transaction)
  }
  if (!view.isDestroyed) movePreviews()
  onImageUploadStop?.()
}

/** Handles images that are pasted or dropped. They are inserted into the text, or passed to the host as attachments. */
export function imageUploadPlugin(options: UploadOptions) {
  const { uploadImage, onPictures, onShowToast, dictionary } = options
  function handleImages(view: EditorView, event: ClipboardEvent | DragEvent, files: File[], findPosition: () => number | undefined) {
    const images = files.filter(isImage)
    if (!view.editable || !images.length) return false
    if (!uploadImage && !onPictures) {
      const data = 'clipboardData' in event ? event.clipboardData : event.dataTransfer
      // A picture from a web page is inserted with its URL.
      if (!data?.getData('text/html')) onShowToast?.(dictionary.picturesLeft(images.length), ToastType.Info)
      return false
    }
    if (uploadImage) {
      const position = findPosition()
      if (position === undefined) return false
      uploadImageFiles(view, event, position, images, options)
    } else {
      event.preventDefault()
      onPictures?.(images)
    }
    return true
  }
  return new Plugin({
    props: {
      handleDOMEvents: {
        paste: (view, event) => {
          const { clipboardData } = event
          // Word processors and spreadsheets add an image of the copied text to the clipboard. Paste the text, not the image.
          if (!clipboardData || (clipboardData.getData('text/html') && clipboardData.getData('text/plain').trim())) return false
          const files = [...clipboardData.items].map((item) => item.getAsFile()).filter((file) => file !== null)
          return handleImages(view, event, files, () => {
            if (!view.state.selection.empty) view.dispatch(view.state.tr.deleteSelection())
            return view.state.selection.from
          })
        },
        drop: (view, event) =>
          handleImages(view, event, filesFromEvent(event), () => view.posAtCoords({ left: event.clientX, top: event.clientY })?.pos),
      },
    },
  })
}
