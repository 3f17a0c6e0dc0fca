import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { PlusIcon } from '../../../dsc/icons'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../../dsc/image/gradientBackground'
import { useModal } from '../../../dsc/overlay/useModal'
import { CARD_CHAPTER } from '../../card/cardTypes'
import { useReopenedForm } from '../../editing/storedFormDraft'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { ChapterLinks } from '../../shelf/ChapterLinks'
import { canCreate } from '../../shelf/canCreate'
import { type Chapter, sortByRank } from '../../shelf/libraryCards'
import { useGroupDashboard } from '../dashboard/useGroupDashboard'
import { GroupCreateChannel } from '../screens'
import './ChannelsCard.css'

/** A group's channels, which its admins can add to and reorder. */
export default function ChannelsCard({ groupId }: { groupId: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'global' })
  const { currentUser } = useCurrentUser()
  const { closeAllModals } = useModal()
  const { dashboardGroup: group, loading } = useGroupDashboard(groupId)
  const { full_name } = group?.profile ?? {}
  const book = group?.channelsBook
  const canAdd = book?.url && group?.currentUserIsAdmin && canCreate(currentUser, CARD_CHAPTER)
  return (
    <ErrorBoundary>
      <header
        className="channels-card-header"
        style={getGradientBackgroundStyle(book?.media?.thumb || getDefaultCoverImage(full_name), 0.45, 0.65)}
      >
        <h2>{book?.title || t('nouns.channels', 'Channels')}</h2>
        <p>
          {t('prepositions.by', 'by')} {full_name}
        </p>
      </header>
      <div className="channels-card-list">
        {!group && loading && <LoadingIndicator shape="rows" />}
        <ChapterLinks
          book={book}
          chapters={sortByRank(book?.children) as Chapter[]}
          shelfUrl={group?.shelf?.url}
          canReorder={group?.shelf?.loggedInUserCanEdit}
          onChoose={closeAllModals}
        />
        {canAdd && (
          <NewChannelButton bookURL={book.url ?? ''} placeholder={`${t('verbs.new', 'Create')} ${t('nouns.channel', 'Channel')}...`} />
        )}
      </div>
    </ErrorBoundary>
  )
}

function NewChannelButton({ bookURL, placeholder }: { bookURL: string; placeholder: string }) {
  const { newModal } = useModal()
  const createChannel = () => newModal(<GroupCreateChannel bookURL={bookURL} />)
  useReopenedForm(bookURL, { channel: createChannel })
  return (
    <Button variant="quiet" icon={<PlusIcon />} className="new-channel-button" onClick={createChannel}>
      {placeholder}
    </Button>
  )
}
