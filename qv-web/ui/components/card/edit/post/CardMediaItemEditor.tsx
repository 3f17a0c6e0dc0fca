import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import type { ComponentType, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { IconButton } from '../../../../dsc/button/IconButton'
import { CloseIcon, DocumentIcon, ImageIcon } from '../../../../dsc/icons'
import { TextField } from '../../../../dsc/input/TextField'
import { FileUploader } from '../../../../dsc/upload/FileUploader'
import type { Text } from '../../../editing/EditFields'
import { TextInput } from '../../../editing/inputs'
import { useCardValues } from '../../../editing/useCardValues'
import { DocumentMediaItem } from '../../bodies/DocumentMediaItem'
import { LinkItem } from '../../bodies/LinkItem'
import { VideoItem } from '../../bodies/VideoItem'
import { CARD_DOCUMENT, CARD_IMAGE, CARD_IMAGE_SQUARE, CARD_LINK, CARD_STORY, CARD_TEXT, CARD_VIDEO } from '../../cardTypes'
import type { ContentCard } from '../../contentCard'
import { postText } from '../texts'
import { useCardEdit } from '../useCardEdit'
import './CardMediaItemEditor.css'
import { ImageGalleryEditor } from './ImageGalleryEditor'

const MEDIA: Record<string, { Preview: ComponentType<{ card: ContentCard }>; source: ReactNode }> = {
  [CARD_VIDEO]: { Preview: VideoItem, source: <LinkInput /> },
  [CARD_LINK]: { Preview: LinkItem, source: <LinkInput /> },
  [CARD_DOCUMENT]: { Preview: DocumentMediaItem, source: <DocumentInput /> },
}

const GALLERIES: readonly (string | null | undefined)[] = [CARD_IMAGE, CARD_IMAGE_SQUARE, CARD_STORY]

/** Edits the picture, link, video or file of a post. */
export function CardMediaItemEditor() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.editCardMediaItem' })
  const { card } = useCardEdit()
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  if (GALLERIES.includes(card.type)) return <ImageGalleryEditor />
  const media = MEDIA[card.type ?? '']
  if (!media) return null
  const shown = {
    ...card,
    links: { ...card.links, title: state.linkTitle, source: state.link },
    media: { ...card.media, thumb: state.mediaThumb, icon: state.mediaIcon },
  } as ContentCard
  return (
    <div className="card-media-editor">
      <div inert>
        <media.Preview card={shown} />
      </div>
      <IconButton
        className="media-link-preview-clear-button"
        label="Clear link Preview"
        onClick={() => handleUpdateState({ type: CARD_TEXT })}
      >
        <CloseIcon />
      </IconButton>
      <div className="card-media-inputs">
        {getFeatureConstraintsForField('link') && media.source}
        {getFeatureConstraintsForField('mediaThumb') && (
          <UploadButton target="mediaThumb" types={ACCEPTED_IMAGE_TYPES} icon={<ImageIcon size={18} />}>
            {t('edit_thumbnail', 'Edit thumbnail')}
          </UploadButton>
        )}
      </div>
      {getFeatureConstraintsForField('title') && <TextInput field="linkTitle" maxLength={100} placeholder={linkTitle} />}
    </div>
  )
}

const linkTitle: Text = (t) => `${postText('title')(t)}...`

function LinkInput() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.editScreen.editCardMediaItem.media_content' })
  const { type, state, handleUpdateState } = useCardValues()
  return (
    <TextField
      type="url"
      name="link"
      placeholder={type === CARD_VIDEO ? t('add_link', 'Video link') : t('web_link', 'Page link')}
      value={state.link ?? ''}
      onChange={(link) => handleUpdateState({ link })}
    />
  )
}

function DocumentInput() {
  const { t } = useTranslation()
  return (
    <>
      <UploadButton target="link" types={ACCEPTED_DOCUMENT_TYPES} icon={<DocumentIcon size={18} />}>
        {t('common:replace_file', 'Choose another file')}
      </UploadButton>
      <small>[{useCardValues().state.link}]</small>
    </>
  )
}

interface UploadButtonProps {
  target: 'mediaThumb' | 'link'
  types: readonly string[]
  icon: ReactNode
  children: ReactNode
}

function UploadButton({ target, types, icon, children }: UploadButtonProps) {
  const { handleUpdateState } = useCardValues()
  return (
    <FileUploader
      target={target}
      mimeType={types.join()}
      handleUpdateState={handleUpdateState}
      render={({ handleFileSelect, isUploading }) => (
        <Button variant="secondary" size="small" icon={icon} loading={isUploading} onClick={handleFileSelect}>
          {children}
        </Button>
      )}
    />
  )
}
