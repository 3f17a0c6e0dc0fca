import { type EditorState, Plugin, PluginKey } from 'prosemirror-state'
import { Decoration, DecorationSet, type EditorView } from 'prosemirror-view'
import { ToastType, type UploadOptions } from '../editorTypes'

type PlaceholderAction = { add: { id: object; file: File; pos: number } } | { remove: { id: object } }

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

/** Shows a preview where the picture of each running upload will stand. */
export const imageUploadPlaceholders = new Plugin<DecorationSet>({
  key,
  state: {
    init: () => DecorationSet.empty,
    apply: (transaction, set) => {
      const mapped = set.map(transaction.mapping, transaction.doc)
      const action: PlaceholderAction | undefined = transaction.getMeta(key)
      if (!action) return mapped
      if ('remove' in action) return mapped.remove(mapped.find(undefined, undefined, (spec) => spec.id === action.remove.id))
      const { id, file, pos } = action.add
      const element = preview(file)
      return mapped.add(transaction.doc, [Decoration.widget(pos, element, { id })])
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

/** The files that were dropped, or picked in a file input. */
export function filesFromEvent(event: Event): File[] {
  if (event instanceof DragEvent && event.dataTransfer) return [...event.dataTransfer.files]
  return event.target instanceof HTMLInputElement ? [...(event.target.files ?? [])] : []
}

/** Uploads pictures side by side and puts each into the text when it has arrived. */
export async function uploadImageFiles(view: EditorView, event: Event, position: number, files: File[], options: UploadOptions) {
  const { uploadImage, onImageUploadStart, onImageUploadStop, onShowToast, dictionary } = options
  const images = files.filter(isImage)
  if (!images.length) return
  if (!uploadImage) return console.warn('uploadImage callback must be defined to handle image uploads.')
  event.preventDefault()
  onImageUploadStart?.()
  const upload = async (file: File) => {
    const id = {}
    const act = (action: PlaceholderAction, transaction = view.state.tr) => view.dispatch(transaction.setMeta(key, action))
    act({ add: { id, file, pos: position } })
    try {
      const src = await uploadImage(file)
      if (!src) throw new Error('The upload gave no address')
      if (view.isDestroyed) return
      const place = findPlaceholder(view.state, id)
      if (place !== null) act({ remove: { id } }, view.state.tr.insert(place, view.state.schema.nodes.image.create({ src })))
    } catch (error) {
      console.error(error)
      if (!view.isDestroyed) act({ remove: { id } })
      onShowToast?.(dictionary.imageUploadError, ToastType.Error)
    }
  }
  await Promise.all(images.map(upload))
  onImageUploadStop?.()
}

/** Takes pictures that are pasted or dropped. */
export function imageFiles(options: UploadOptions) {
  return new Plugin({
    props: {
      handleDOMEvents: {
        paste: (view, event) => {
          const { clipboardData } = event
          if (!view.editable || !options.uploadImage || !clipboardData) return false
          // Word processors and spreadsheets add a picture of the text that was copied.
          if (clipboardData.getData('text/html') && clipboardData.getData('text/plain').trim()) return false
          const files = [...clipboardData.items].map((item) => item.getAsFile()).filter((file) => file !== null)
          if (!files.some(isImage)) return false
          if (!view.state.selection.empty) view.dispatch(view.state.tr.deleteSelection())
          uploadImageFiles(view, event, view.state.selection.from, files, options)
          return true
        },
        drop: (view, event) => {
          const files = filesFromEvent(event).filter(isImage)
          if (!view.editable || !options.uploadImage || !files.length) return false
          const place = view.posAtCoords({ left: event.clientX, top: event.clientY })
          if (!place) return false
          uploadImageFiles(view, event, place.pos, files, options)
          return true
        },
      },
    },
  })
}
