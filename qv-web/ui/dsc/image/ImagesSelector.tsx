import { useTranslation } from 'react-i18next'
import { IconButton } from '../button/IconButton'
import { PencilIcon } from '../icons'
import { useModal } from '../overlay/useModal'
import { Avatar } from './Avatar'
import { getDefaultCoverImage, getDefaultThumbImage } from './defaultImages'
import { ImagePicker } from './ImagePicker'
import './ImagesSelector.css'
import { Picture } from './Picture'

interface ImagesSelectorProps {
  /** The item's name, which determines its default pictures. */
  title?: string | null
  coverImage?: string | null
  thumbImage?: string | null
  /** The field that stores the cover. Without it no cover can be chosen. */
  coverTarget?: string | false
  thumbTarget?: string | false
  /** People and groups show their initials if they have no small picture. */
  hasInitials?: boolean
  handleUpdateState(change: Record<string, string>): void
}

export function ImagesSelector(props: ImagesSelectorProps) {
  const { title, coverImage, thumbImage, coverTarget, thumbTarget, hasInitials, handleUpdateState } = props
  const { t } = useTranslation()
  const { newModal } = useModal()

  const editButton = (label: string, target: string) => (
    <IconButton
      variant="on-picture"
      className="add-image-button edit-image-button"
      label={label}
      onClick={() =>
        newModal(<ImagePicker onImageSelect={(url) => handleUpdateState({ [target]: url })} />, {
          className: 'image-picker-modal no-bottom-padding full-height',
        })
      }
    >
      <PencilIcon />
    </IconButton>
  )

  const thumbButton =
    thumbTarget && editButton(t('common:imports.qvWeb.ui.dsc.image.ImagesSelector.edit_thumbnail', 'Edit Thumbnail'), thumbTarget)

  return (
    <div className="images-selector-container">
      {coverTarget && (
        <section className="edit-cover-container">
          <Picture url={coverImage || getDefaultCoverImage(title)} disableLink>
            {editButton(t('common:imports.qvWeb.ui.dsc.image.ImagesSelector.edit_cover', 'Edit Cover Image'), coverTarget)}
          </Picture>
        </section>
      )}
      {thumbTarget && (
        <section className="edit-thumbnail-container">
          {hasInitials && !thumbImage ? (
            <figure className="picture-figure">
              <Avatar name={title} size={96} isPerson={false} />
              {thumbButton}
            </figure>
          ) : (
            <Picture url={thumbImage || getDefaultThumbImage(title)} resolutions={[100, 200, 300]} disableLink>
              {thumbButton}
            </Picture>
          )}
        </section>
      )}
    </div>
  )
}
