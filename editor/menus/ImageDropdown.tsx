import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { ImageIcon, LinkIcon, UploadIcon } from 'qv-web/ui/dsc/icons'
import { type ChangeEvent, useRef } from 'react'
import { filesFromEvent, uploadImageFiles } from '../behaviours/imageUpload'
import { isStorableImage } from '../document/parsing/url'
import { MenubarDropdown } from './MenubarDropdown'
import type { MenubarItemProps } from './menubarItems'

export function ImageDropdown({ view, label, isDisabled, upload }: MenubarItemProps) {
  const picker = useRef<HTMLInputElement>(null)

  function handleImageLink() {
    const typed = window.prompt('Enter the url for your image')?.trim()
    if (!typed || !isStorableImage(typed)) return
    const src = /^(?:[a-z]+:|\/)/i.test(typed) ? typed : `https://${typed}`
    view.dispatch(view.state.tr.replaceSelectionWith(view.state.schema.nodes.image.create({ src })).scrollIntoView())
    view.focus()
  }

  /** Inserts the images before the current block, so that it isn't split. */
  function handleFiles(event: ChangeEvent<HTMLInputElement>) {
    const { $from } = view.state.selection
    const position = $from.depth ? $from.before() : $from.pos
    uploadImageFiles(view, event.nativeEvent, position, filesFromEvent(event.nativeEvent), upload)
    event.target.value = ''
    view.focus()
  }

  return (
    <>
      <MenubarDropdown label={label} icon={<ImageIcon />} isDisabled={isDisabled} className="image-button">
        {(close) => {
          const choose = (action: () => void) => () => {
            close()
            action()
          }
          return (
            <div className="editor-image-options">
              <button type="button" className="dropdown-link" onClick={choose(handleImageLink)}>
                <LinkIcon /> Enter Image URL
              </button>
              {upload.uploadImage && (
                <button type="button" className="dropdown-link" onClick={choose(() => picker.current?.click())}>
                  <UploadIcon /> Upload Image
                </button>
              )}
            </div>
          )
        }}
      </MenubarDropdown>
      <input ref={picker} type="file" accept={ACCEPTED_IMAGE_TYPES.join()} multiple hidden onChange={handleFiles} />
    </>
  )
}
