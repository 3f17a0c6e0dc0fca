// @vitest-environment happy-dom
import { EditorState, type Plugin } from 'prosemirror-state'
import type { EditorView } from 'prosemirror-view'
import { expect, test, vi } from 'vitest'
import { base } from '../dictionary'
import { documentTools } from '../document/testing'
import { imageUploadPlaceholders, imageUploadPlugin, uploadImageFiles } from './imageUpload'

const { schema, parse, write } = documentTools()

test('images are inserted where the user added them and in the original order, whichever upload ends first', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let state = EditorState.create({ schema, doc: parse('The kiln: '), plugins: [imageUploadPlaceholders] })
  const view = {
    get state() {
      return state
    },
    dispatch(transaction) {
      state = state.apply(transaction)
    },
  } as EditorView
  const uploads = new Map<string, (url?: string) => void>()
  const uploadImage = ({ name }: File) => new Promise<string | undefined>((resolve) => uploads.set(name, resolve))
  const onShowToast = vi.fn()
  const files = ['a', 'b', 'c', 'd'].map((name) => new File([name], name, { type: 'image/png' }))
  const position = state.doc.content.size - 1
  const upload = uploadImageFiles(view, new Event('paste'), position, files, { uploadImage, onShowToast, dictionary: base })
  for (const name of ['d', 'b']) uploads.get(name)!(`/${name}`)
  view.dispatch(state.tr.insertText(' and so on', position))
  uploads.get('a')!('/a')
  uploads.get('c')!()
  await upload
  expect(write(state.doc)).toBe('The kiln:![](/a)![](/b)![](/d) and so on')
  expect(onShowToast).toHaveBeenCalledOnce()
  expect(imageUploadPlaceholders.getState(state)!.find()).toEqual([])
})

test('a picture that is pasted into a message is not lost without a word', () => {
  const onShowToast = vi.fn()
  const { paste } = imageUploadPlugin({ onShowToast, dictionary: base }).props.handleDOMEvents!
  const clipboardData = { getData: () => '', items: [{ getAsFile: () => new File(['a'], 'screenshot.png', { type: 'image/png' }) }] }
  paste!.call({} as Plugin, { editable: true } as EditorView, { clipboardData } as unknown as ClipboardEvent)
  expect(onShowToast.mock.lastCall![0]).toBe("One picture couldn't be pasted. Please add it separately.")
})
