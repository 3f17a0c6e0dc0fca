import { getSessionToken } from 'qv-core/client/sessionToken'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { ChevronDownIcon, ChevronUpIcon, StarIcon } from '../../dsc/icons'
import { useAuthLink } from '../account/useAuthLink'
import type { ContentCard } from '../card/contentCard'
import './CardVotingWidget.css'
import { useCardVote, type VoteOrNext } from './useCardVote'
import type { CardVote } from './voteAfter'
import { VOTE_TYPES, type VoteType } from './voteTypes'

interface CardVotingWidgetProps {
  card: ContentCard
  voteType: VoteType
  rank?: number
  voteOrNextFunction?: VoteOrNext
  /** Show only the arrows; the vote booth adds the rest. */
  voteBooth?: boolean
}

interface VoteControlProps extends Omit<CardVotingWidgetProps, 'voteType'> {
  vote(choice: Omit<CardVote, 'type'>): void
}

/** The control for each way to vote. The other types have none. */
const VOTE_CONTROLS: Partial<Record<VoteType, ComponentType<VoteControlProps>>> = {
  [VOTE_TYPES.LEADERBOARD]: ({ rank }) => <span className="vote-label label">{rank}</span>,
  [VOTE_TYPES.LABEL]: ({ card }) => <span className="vote-label label">{card.label?.text}</span>,
  [VOTE_TYPES.TEXT]: ({ card }) => <span className="label-text">{card.label?.text}</span>,
  [VOTE_TYPES.QUALITY]: StarRating,
  [VOTE_TYPES.RELEVANCE]: RelevanceButtons,
  [VOTE_TYPES.SENTIMENT]: UpDownVote,
}

export default function CardVotingWidget({ voteType, ...props }: CardVotingWidgetProps) {
  const navigate = useNavigate()
  const authLink = useAuthLink()
  const sendVote = useCardVote(props.card, props.voteOrNextFunction)
  const VoteControl = VOTE_CONTROLS[voteType]

  const vote: VoteControlProps['vote'] = (choice) => {
    if (getSessionToken() === null) return navigate(authLink('/join'))
    sendVote({ type: voteType as CardVote['type'], ...choice })
  }
  return <div className="card-voting-widget">{VoteControl && <VoteControl {...props} vote={vote} />}</div>
}

function StarRating({ card, vote }: VoteControlProps) {
  const { t } = useTranslation()
  const ownVote = card.loggedInUserVotes?.quality
  const count = ownVote ?? card.ratings_quality_score ?? 0
  const star = t('common:imports.qvWeb.ui.components.voting.star', 'star')
  return (
    <>
      <div className="star-rating">
        {[1, 2, 3, 4, 5].map((stars) => (
          <button
            key={stars}
            type="button"
            aria-label={`${stars} ${star}${stars === 1 ? '' : 's'}`}
            aria-pressed={ownVote === stars}
            className={ownVote && stars <= ownVote ? 'active-starvote' : undefined}
            onClick={() => vote({ starCount: stars })}
          >
            <StarIcon />
          </button>
        ))}
      </div>
      <span>{`${count} ${star}${count === 1 ? '' : 's'}`}</span>
    </>
  )
}

function RelevanceButtons({ card, vote }: VoteControlProps) {
  const { t } = useTranslation()
  const ownVote = card.loggedInUserVotes?.relevance
  const answers = [
    { isRelevant: true, text: t('common:global.yes', 'Yes') },
    { isRelevant: false, text: t('common:global.no', 'No') },
  ]
  return (
    <>
      <span>{`${t('common:imports.qvWeb.ui.components.voting.relevant', 'Is this relevant')}?`}</span>
      {answers.map(({ isRelevant, text }) => (
        <button
          key={text}
          type="button"
          aria-pressed={ownVote === isRelevant}
          className={`text-vote ${ownVote === isRelevant ? 'active-text-vote' : ''}`}
          onClick={() => vote({ isRelevant })}
        >
          {text}
        </button>
      ))}
    </>
  )
}

function UpDownVote({ card, vote, voteBooth, voteOrNextFunction }: VoteControlProps) {
  const { t } = useTranslation()
  const ownVote = card.loggedInUserVotes?.sentiment
  const score = card.ratings_sentiment_score ?? 0
  const arrows = [
    { positive: true, label: 'Vote Up', Arrow: ChevronUpIcon },
    { positive: false, label: 'Vote Down', Arrow: ChevronDownIcon },
  ]
  const one = t('common:imports.qvWeb.ui.components.voting.vote', 'vote')
  const many = t('common:imports.qvWeb.ui.components.voting.votes', 'votes')
  return (
    <>
      {arrows.map(({ positive, label, Arrow }) => (
        <button
          key={label}
          type="button"
          aria-label={label}
          aria-pressed={ownVote === positive}
          className={`arrow-vote ${positive ? '' : 'downvote'} ${ownVote === positive ? 'active-arrowvote' : ''}`}
          onClick={() => vote({ positive })}
        >
          <Arrow />
        </button>
      ))}
      {!voteBooth && (
        <span className={score === 0 ? 'no-votes' : undefined}>
          {score === 0 ? `No ${many}` : `${score > 0 ? '+' : ''}${score} ${Math.abs(score) === 1 ? one : many}`}
        </span>
      )}
      {!voteBooth && voteOrNextFunction && (
        <button type="button" className="text-vote" onClick={() => voteOrNextFunction({ data: null })}>
          {t('common:global.verbs.skip', 'Skip')}
        </button>
      )}
    </>
  )
}
