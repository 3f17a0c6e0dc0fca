import { useTranslation } from 'react-i18next'
import { CARD_CHAPTER } from '../card/cardTypes'
import { CoverInput } from '../card/edit/post/CoverInput'
import { PostBodyInput, PostTitleInput } from '../card/edit/post/MediaCardContentSection'
import { MediaCardSettingsSection } from '../card/edit/post/MediaCardSettingsSection'
import { useCardEdit } from '../card/edit/useCardEdit'
import { EditFrame } from '../editing/EditFrame'
import { EditScreenItem, EditScreenSheet } from '../editing/EditScreenItem'
import { SearchSelectCardList } from '../editing/SearchSelectCardList'
import { useCardValues } from '../editing/useCardValues'

/** Changes what a vote booth asks, its background, and the chapter whose posts people vote on. */
export default function VoteGalleryUpdateForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.voteGalleryUpdateForm' })
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  return (
    <EditFrame {...useCardEdit()} title={<h2>{t('vote_booth', 'Vote booth')}</h2>}>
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
      <MediaCardSettingsSection />
    </EditFrame>
  )
}
