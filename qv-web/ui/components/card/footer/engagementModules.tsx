import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { CardEngagementType } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { type ComponentType, type ReactNode, use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ChatIcon, HeartIcon, ShareIcon } from '../../../dsc/icons'
import { preloadEditor } from '../../../dsc/markdown/lazyEditor'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { CloseGuardContext } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'
import { SidebarStateContext } from '../../../dsc/sidebar/SidebarProvider'
import { SIDEBAR_COMMENTS } from '../../../dsc/sidebar/sidebarTypes'
import { useShareHelper } from '../../generic/useShareHelper'
import { ShareToThreadList } from '../../messaging/screens'
import { useDrawer } from '../../sidebar/useDrawer'
import { useCardVote } from '../../voting/useCardVote'
import type { CardContext } from '../cardPresentation'
import type { ContentCard } from '../contentCard'

interface EngagementModule {
  id: CardEngagementType
  Button: ComponentType<EngagementButtonProps>
}

interface EngagementButtonProps {
  card: ContentCard
  context: Pick<CardContext, 'chapterSettings' | 'voteSettings'>
}

/**
 * The buttons below a card. The style sheet puts the share button last. Following and bookmarking are offered elsewhere. The quest
 * edition has no conversations or post pages to share to.
 */
const ENGAGEMENT_MODULES: EngagementModule[] = [
  ...(IS_QUEST_EDITION ? [] : [{ id: CardEngagementType.Share, Button: ShareMenuButton }]),
  { id: CardEngagementType.Heart, Button: HeartButton },
  { id: CardEngagementType.Comment, Button: CommentButton },
]

export const getEngagementModules = (ids: readonly CardEngagementType[]) => ENGAGEMENT_MODULES.filter(({ id }) => ids.includes(id))

/** The options in the settings of a road. */
export const ENGAGEMENT_SETTING_OPTIONS = [
  { data: CardEngagementType.Heart, display: <HeartIcon />, label: 'Heart' },
  { data: CardEngagementType.Comment, display: <ChatIcon />, label: 'Comment' },
  { data: CardEngagementType.Share, display: <ShareIcon />, label: 'Share' },
]

interface EngagementProps {
  label: string
  /** Animates the icon and the count when it is clicked. */
  isAnimated?: boolean
  icon: ReactNode
  count?: number | null
  isActive: boolean
  onClick(): void
  onPointerEnter?(): void
}

function EngagementButton({ label, icon, count, isActive, isAnimated, onClick, onPointerEnter }: EngagementProps) {
  const [wasPressed, setWasPressed] = useState(false)
  function handleClick() {
    setWasPressed(true)
    onClick()
  }
  return (
    <button
      type="button"
      aria-label={count ? `${label}, ${count}` : label}
      aria-pressed={isActive}
      className={compact([
        'engagement-button',
        isActive && 'active-button-engage',
        isAnimated && 'lively',
        wasPressed && 'was-pressed',
      ]).join(' ')}
      onClick={handleClick}
      onPointerEnter={onPointerEnter}
    >
      {icon}
      {count ? <span key={count}>{count}</span> : null}
    </button>
  )
}

function HeartButton({ card }: EngagementButtonProps) {
  const { t } = useTranslation()
  const vote = useCardVote(card)
  return (
    <EngagementButton
      label={t('common:heart', 'Heart')}
      icon={<HeartIcon />}
      isAnimated
      count={card.ratings_sentiment_score}
      isActive={Boolean(card.loggedInUserVotes?.sentiment)}
      onClick={() => vote({ type: 'SENTIMENT', positive: true })}
    />
  )
}

function CommentButton({ card }: EngagementButtonProps) {
  const { t } = useTranslation()
  const { sidebarState } = use(SidebarStateContext)
  const { toggleDrawer } = useDrawer()
  // If the card is itself in a modal, the drawer must be rendered above it.
  const usePortal = use(CloseGuardContext).requestClose !== undefined
  const sliderTitle = t('common:comments', 'Comments')
  return (
    <EngagementButton
      label={sliderTitle}
      icon={<ChatIcon />}
      count={card.commentCount}
      isActive={sidebarState.id === card._id}
      onPointerEnter={preloadEditor}
      onClick={() => toggleDrawer(SIDEBAR_COMMENTS, { cardUrl: card.url, sliderTitle, usePortal }, 'shrink', card._id)}
    />
  )
}

function ShareMenuButton({ card }: EngagementButtonProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { handleShareLink } = useShareHelper()
  const copyLink = () =>
    handleShareLink(getShareUrl(`/c/${card.url}`), card.title ?? '', card.body ?? '', t('common:link_copied', 'Link copied to clipboard!'))

  const entries = [
    {
      id: 1,
      title: t('common:share_in_messages', 'Share in messages'),
      iconKey: 'Share',
      onClick: () => newModal(<ShareToThreadList card={card} />),
      // On phones, keep the menu open below the list.
      onClose: () => undefined,
    },
    { id: 2, title: t('common:copy_direct_link', 'Copy Direct Link'), iconKey: 'Duplicate', onClick: copyLink },
  ]
  return (
    <DropdownMenu menuList={entries} buttonClass="engagement-button engagement-share" ariaLabel={t('common:share', 'Share')}>
      <ShareIcon />
    </DropdownMenu>
  )
}
