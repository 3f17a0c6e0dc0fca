import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { CARD_CHAPTER } from '../card/cardTypes'
import { isAliasItem } from '../card/contentCard'
import { CoverInput } from '../card/edit/post/CoverInput'
import { PostBodyInput, PostTitleInput } from '../card/edit/post/MediaCardContentSection'
import { MediaCardSettingsSection } from '../card/edit/post/MediaCardSettingsSection'
import { useCardEdit } from '../card/edit/useCardEdit'
import { EditFrame } from '../editing/EditFrame'
import { EditScreenItem, EditScreenSheet } from '../editing/EditScreenItem'
import { SearchSelectCardList } from '../editing/SearchSelectCardList'
import { useCardValues } from '../editing/useCardValues'

/** Edits the question of a vote booth, its background, and the chapter whose posts people vote on. */
export default function VoteGalleryUpdateForm() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.voteGalleryUpdateForm' })
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  const edit = useCardEdit()
  const chapter = state.aliases?.[0]?.url
  const { item } =
    compact(edit.card.aliases ?? [])
      .filter(isAliasItem)
      .find(({ url }) => url === chapter) ?? {}
  return (
    <EditFrame {...edit} title={<h2>{t('vote_booth', 'Vote booth')}</h2>}>
      <EditScreenSheet>
        <CoverInput fallback={item?.media?.thumb || getDefaultCoverImage(chapter)}>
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
