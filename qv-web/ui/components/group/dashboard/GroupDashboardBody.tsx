import type { ApolloCache } from '@apollo/client'
import { addCardToGroupDashboardCache } from 'qv-core/client/cacheUpdates'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupDashboardPage } from 'qv-core/graphql/user/generated/queries'
import { type Ref, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { LIGHTBOX } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import type { ContentCard } from '../../card/contentCard'
import { useCardReceipts } from '../../card/footer/useCardReceipts'
import { UpdateCardContainer } from '../../card/screens'
import { NewPostBox } from '../../composer/NewPostBox'
import { NewPostContainer } from '../../composer/screens'
import { Newsfeed } from '../../feed/Newsfeed'
import JoinToPost from '../actions/JoinToPost'
import { PremiumMembershipInfo } from '../actions/PremiumMembershipInfo'
import {
  canUserViewGroup,
  type DashboardGroup,
  isDashfeedEditor,
  isEventGroup,
  isMemberOrAdmin,
  isPrivateGroup,
  isPublicGroup,
} from '../group'
import { useGroupText } from '../groupText'
import { DashfeedHeader } from './DashfeedHeader'
import { chooseDashfeed, DASHBOARD, type DashfeedType, PUBLIC_DASHBOARD } from './dashfeed'
import './GroupDashboardBody.css'
import { GroupWhatsNew } from './GroupWhatsNew'
import { LockedGroup } from './LockedGroup'
import { MoreCards } from './MoreCards'
import { sortTableOfContents } from './sortTableOfContents'
import { TableOfContents } from './TableOfContents'

interface GroupDashboardBodyProps {
  /** Undefined until it has loaded. */
  group?: DashboardGroup
  error?: unknown
  refetch(): unknown
  dashboard: Ref<HTMLDivElement>
  whatsNew: Ref<HTMLElement>
  newsfeedHeader: Ref<HTMLHeadingElement>
}

export function GroupDashboardBody({ group, error, refetch, ...refs }: GroupDashboardBodyProps) {
  if (group) return <Dashboard group={group} {...refs} />
  return error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator delay={0} />
}

interface DashboardProps extends Pick<GroupDashboardBodyProps, 'dashboard' | 'whatsNew' | 'newsfeedHeader'> {
  group: DashboardGroup
}

function Dashboard({ group, dashboard, whatsNew, newsfeedHeader }: DashboardProps) {
  const [dashfeedType, setDashfeedType] = useState<DashfeedType>(DASHBOARD)
  const { t } = useTranslation()
  const { newModal } = useModal(LIGHTBOX)
  // Undefined until the news has loaded.
  const [hasNews, setHasNews] = useState(showsNews(group) ? undefined : false)

  const { source, feed } = chooseDashfeed(group, dashfeedType)
  const cards = feed?.results ?? []
  const { currentUser } = useCurrentUser()
  const receipts = useCardReceipts(currentUser ? cards.flatMap(({ _id, currentUserHasRead }) => (currentUserHasRead ? [] : _id)) : [])
  if (isPrivateGroup(group) && !isMemberOrAdmin(group) && cards.length === 0) {
    return (
      <div className="group-dashboard">
        <PremiumMembershipInfo group={group} />
        <LockedGroup />
      </div>
    )
  }

  const contents = sortTableOfContents(group)
  const showNewPost = (cache: ApolloCache, card: ContentCard) =>
    addCardToGroupDashboardCache(cache, card, { groupId: group._id, subtype: dashfeedType })
  /** Opens a dashboard's settings, or the box for a new post. */
  const openEditing = (what: 'settings' | 'postbox') =>
    source &&
    newModal(({ close }) =>
      what === 'settings' ? (
        <UpdateCardContainer card={source} close={close} />
      ) : (
        <NewPostContainer chapter={source} prompt={source.prompt} updateCache={showNewPost} showConfirmation closeModal={close} />
      ),
    )
  const isEditor = isDashfeedEditor(group) && Boolean(group.shelf && source)
  return (
    <div ref={dashboard} className="group-dashboard">
      {!canUserViewGroup(group) && <PremiumMembershipInfo group={group} />}
      {isEditor && (
        <DashfeedHeader
          group={group}
          feedType={dashfeedType}
          handleDashfeedSwitch={() => setDashfeedType(dashfeedType === DASHBOARD ? PUBLIC_DASHBOARD : DASHBOARD)}
          handleOpenModal={openEditing}
        />
      )}
      {source?.library_settings?.userCanPost && <NewPostBox chapter={source} updateCache={showNewPost} showConfirmation />}
      {/* A private group has its join button at the top. */}
      {isPublicGroup(group) && !isMemberOrAdmin(group) && <JoinToPost groupId={group._id} />}
      <div ref={receipts}>
        {!isEditor && cards.length > 0 && <h2 className="out-of-sight">{t('common:posts', 'Posts')}</h2>}
        <Newsfeed cards={cards} endsPage={contents.length === 0 && !showsNews(group)} />
      </div>
      <MoreCards
        query={GroupDashboardPage}
        variables={{ _id: group._id, subtype: feed === group.publicDashboard ? PUBLIC_DASHBOARD : DASHBOARD }}
        page={feed}
      />
      {cards.length === 0 && hasNews === false && (
        <EmptyDashboard
          group={group}
          canPost={Boolean(source?.library_settings?.userCanPost)}
          addPost={isEditor && (() => openEditing('postbox'))}
        />
      )}
      {contents.length > 0 && <TableOfContents group={group} cards={contents} />}
      {showsNews(group) && (
        <GroupWhatsNew
          // Members and non-members get different news, so start over when the viewer joins or leaves.
          key={String(isMemberOrAdmin(group))}
          groupId={group._id}
          pinned={cards}
          whatsNew={whatsNew}
          newsfeedHeader={newsfeedHeader}
          onLoad={(posts) => setHasNews(posts.length > 0)}
        />
      )}
    </div>
  )
}

/** By default, groups have a newsfeed and events don't. */
const showsNews = (group: DashboardGroup) => group.settings?.enableGroupNewsfeed ?? !isEventGroup(group)

interface EmptyDashboardProps {
  group: DashboardGroup
  /** Whether the page has a post box for the viewer. */
  canPost: boolean
  addPost: (() => void) | false
}

function EmptyDashboard({ group, canPost, addPost }: EmptyDashboardProps) {
  const text = useGroupText(group)
  if (!addPost) {
    return (
      <p className="empty-group-dashboard">
        {canPost ? text('be_first', 'Nobody has written here yet. Be the first!') : text('no_content', 'Nothing for you to read here yet')}
      </p>
    )
  }
  return (
    <button type="button" className="empty-group-dashboard" onClick={addPost}>
      {text('welcome_add_content', 'Welcome! Add the first post to this dashboard.')}
    </button>
  )
}
