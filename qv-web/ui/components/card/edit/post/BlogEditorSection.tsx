import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { PencilIcon } from '../../../../dsc/icons'
import { RichTextEditor } from '../../../../dsc/markdown/RichTextEditor'
import { FileUploader } from '../../../../dsc/upload/FileUploader'
import { CoverCard } from '../../bodies/CoverCard'
import { EditScreenSheet } from '../screen/EditScreenItem'
import { useCardValues } from '../useCardValues'
import { PostTitleInput } from './MediaCardContentSection'

/** An article: its cover, its title, and a text with pictures. */
export function BlogEditorSection() {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const [defaultValue] = useState(state.body ?? '')
  return (
    <EditScreenSheet>
      <CoverCard
        title={state.title}
        picture={state.mediaThumb}
        badge={
          <FileUploader
            target="mediaThumb"
            mimeType={ACCEPTED_IMAGE_TYPES.join()}
            handleUpdateState={handleUpdateState}
            render={({ handleFileSelect, isUploading }) => (
              <IconButton
                className="edit-cover-button"
                label={t('common:imports.qvWeb.ui.dsc.image.ImagesSelector.edit_cover', 'Edit Cover Image')}
                loading={isUploading}
                onClick={handleFileSelect}
              >
                <PencilIcon />
              </IconButton>
            )}
          />
        }
      >
        <PostTitleInput placeholder="Enter title" />
      </CoverCard>
      <RichTextEditor
        className="full-editor-blog"
        placeholder="Starting writing!"
        defaultValue={defaultValue}
        onChange={(getMarkdown) => handleUpdateState({ body: getMarkdown() })}
      />
    </EditScreenSheet>
  )
}
