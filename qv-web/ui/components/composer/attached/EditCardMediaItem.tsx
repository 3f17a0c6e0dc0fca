import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, ImageIcon, PencilIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { ImagePicker } from '../../../dsc/image/ImagePicker'
import { TextField } from '../../../dsc/input/TextField'
import { useModal } from '../../../dsc/overlay/useModal'
import { FileUploader } from '../../../dsc/upload/FileUploader'
import { DocumentItem } from '../../card/bodies/DocumentMediaItem'
import { ImageSlider } from '../../card/bodies/ImageSlider'
import { VideoItem } from '../../card/bodies/VideoItem'
import { getCardKind } from '../../card/cardKinds'
import { CARD_IMAGE, CARD_IMAGE_SQUARE, CARD_STORY } from '../../card/cardTypes'
import type { ContentCard } from '../../card/contentCard'
import { ImageGrid } from '../../card/ImageGrid'
import {
  type AttachedContent,
  changeContent,
  type DocumentContent,
  type FormContent,
  type LinkContent,
  type PictureContent,
  togglePicture,
} from './attachedContent'
import { AttachKind } from './attachKinds'
import './EditCardMediaItem.css'
import { useNewPost } from '../useNewPost'

/** A preview of the attachment, with inputs for what the user can change, such as a file's title. */
export function EditCardMediaItem({ content }: { content: AttachedContent }) {
  const { t } = useTranslation()
  const { attach } = useNewPost()
  return (
    <div className="attachment-preview">
      <Preview content={content} />
      <IconButton className="attachment-clear" label={t('common:remove_attachment', 'Remove')} onClick={() => attach(() => undefined)}>
        <CloseIcon size={18} />
      </IconButton>
    </div>
  )
}

function Preview({ content }: { content: AttachedContent }) {
  switch (content.type) {
    case AttachKind.ATTACH_IMAGE:
    case AttachKind.ATTACH_IMAGE_SQUARE:
    case AttachKind.ATTACH_STORY_CARD:
      return <CreateImageForm content={content} />
    case AttachKind.ATTACH_TEXT:
      return <LinkPreview content={content} />
    case AttachKind.ATTACH_VIDEO: {
      const { url, image } = content.data
      return <VideoItem card={{ links: { source: url }, media: { thumb: image } } as ContentCard} />
    }
    case AttachKind.ATTACH_DOCUMENT:
      return <DocumentAttachmentEditor content={content} />
    case AttachKind.ATTACH_FORM:
      return <FormPreview content={content} />
  }
}

function FormPreview({ content }: { content: FormContent }) {
  const { title } = useNewPost().state
  const Preview = getCardKind(content.data).createForm?.Preview
  return Preview && <Preview card={{ ...content.data, title }} />
}

const PICTURE_TYPES = {
  [AttachKind.ATTACH_IMAGE]: CARD_IMAGE,
  [AttachKind.ATTACH_IMAGE_SQUARE]: CARD_IMAGE_SQUARE,
  [AttachKind.ATTACH_STORY_CARD]: CARD_STORY,
}

function CreateImageForm({ content }: { content: PictureContent }) {
  const { attach, chooseType } = useNewPost()
  return (
    <>
      <ImageSlider images={content.data} disableExternalLink />
      <ImageGrid
        images={content.uploaded}
        imagesSelected={content.data}
        handleImgToggle={(picture) => attach(() => togglePicture(content, picture))}
        handleOpeningPicker={() => chooseType(PICTURE_TYPES[content.type])}
      />
    </>
  )
}

function LinkPreview({ content }: { content: LinkContent }) {
  const { t } = useTranslation()
  const { attach } = useNewPost()
  const { url, title, description, image, author, publisher } = content.data
  return (
    <div className="link-preview">
      <FileUploader
        target="image"
        handleUpdateState={(picture) => attach((current) => changeContent(current, content, picture))}
        render={({ handleFileSelect, isUploading }) => (
          <div className="link-preview-picture">
            <Avatar picture={image} size={96} isPerson={false} />
            <IconButton
              size="small"
              label={t('common:imports.qvWeb.ui.components.generic.editScreen.editCardMediaItem.edit_thumbnail', 'Edit thumbnail')}
              loading={isUploading}
              onClick={handleFileSelect}
            >
              <PencilIcon size={16} />
            </IconButton>
          </div>
        )}
      />
      <div className="attachment-words">
        <small>{compact([author, publisher]).join(' | ')}</small>
        <strong dir="auto">{title || url}</strong>
        {description && <p dir="auto">{description}</p>}
      </div>
    </div>
  )
}

function DocumentAttachmentEditor({ content }: { content: DocumentContent }) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { attach } = useNewPost()
  const { url, title, mediaThumb } = content.data
  const changeData = (data: Partial<DocumentContent['data']>) => attach((current) => changeContent(current, content, data))
  const chooseCover = () =>
    newModal(<ImagePicker onImageSelect={(picture) => changeData({ mediaThumb: picture })} />, {
      className: 'image-picker-modal no-bottom-padding full-height',
    })
  return (
    <div className="document-attachment-editor">
      <button type="button" className="document-cover" aria-label={t('common:upload_cover', 'Upload Cover Image')} onClick={chooseCover}>
        {mediaThumb ? <Avatar picture={mediaThumb} size={72} isPerson={false} /> : <ImageIcon size={26} />}
      </button>
      <div className="attachment-words">
        <TextField
          name="title"
          placeholder={t('common:document_title', 'Enter title')}
          value={title}
          onChange={(changed) => changeData({ title: changed })}
        />
        <DocumentItem fileUrl={url} />
      </div>
    </div>
  )
}
