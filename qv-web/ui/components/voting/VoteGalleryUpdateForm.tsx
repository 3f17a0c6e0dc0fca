import { useTranslation } from 'react-i18next'
import { CARD_CHAPTER } from '../card/cardTypes'
import { CoverInput } from '../card/edit/post/CoverInput'
import { PostBodyInput, PostTitleInput } from '../card/edit/post/MediaCardContentSection'
import { POST_SETTINGS } from '../card/edit/post/postSettings'
import { SaveButton } from '../card/edit/SaveButton'
import { useCardEdit } from '../card/edit/useCardEdit'
import { EditFields } from '../editing/EditFields'
import { EditScreenHeader } from '../editing/EditScreenHeader'
import { EditScreenItem, EditScreenSheet } from '../editing/EditScreenItem'
import { SearchSelectCardList } from '../editing/SearchSelectCardList'
import { useCardValues } from '../editing/useCardValues'

/** Changes what a vote booth asks, its background, and the chapter whose posts people vote on. */
export default function VoteGalleryUpdateForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.voteGalleryUpdateForm' })
  const { handleSubmit, handleClose, isSaving, error } = useCardEdit()
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  return (
    <>
      <EditScreenHeader {...{ handleSubmit, handleClose, isSaving, error }}>
        <h2 className="edit-page-title">{t('vote_booth', 'Vote booth')}</h2>
      </EditScreenHeader>
      <div className="edit-screen-content">
        <EditScreenSheet>
          <CoverInput>
            {getFeatureConstraintsForField('body') && (
              <>
                <PostTitleInput placeholder="Edit Title..." />
                <PostBodyInput />
              </>
            )}
          </CoverInput>
          {getFeatureConstraintsForField('aliases') && (
            <EditScreenItem
              title={t('select_content_feed.title', 'Channel')}
              subtitle={t('select_content_feed.subtitle', 'People vote on the posts in it')}
            >
              <SearchSelectCardList
                selected={state.aliases?.map(({ url, title }) => ({ _id: url ?? '', name: title || url }))}
                removeItem={() => handleUpdateState({ aliases: [] })}
                types={[CARD_CHAPTER]}
                disableRenderChildren
                renderNoResults
                onSelect={({ url, title }) => handleUpdateState({ aliases: [{ url, title, type: CARD_CHAPTER }] })}
              />
            </EditScreenItem>
          )}
        </EditScreenSheet>
        <EditFields fields={POST_SETTINGS} />
        <SaveButton />
      </div>
    </>
  )
}
