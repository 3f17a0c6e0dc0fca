import { useTranslation } from 'react-i18next'
import { CARD_TEXT } from '../card/cardTypes'
import type { ContentCard } from '../card/contentCard'
import type { FormCard } from '../composer/forms/newPostFormProps'
import '../composer/NewPostBox.css'
import { PostboxPromptButton } from '../feed/PostboxPromptButton'
import VoteOrSkipButton from './VoteOrSkipButton'
import './VoteOrSkipItem.css'

const doNothing = () => {}

/** A preview of a vote booth without working controls. */
export default function VoteOrSkipPreview({ card }: { card: FormCard }) {
  const { t } = useTranslation()
  const [source] = card.aliases ?? []
  const sample = {
    _id: 'sample',
    type: CARD_TEXT,
    title: t('common:vote_gallery_sample_title', 'Card Title'),
    body: t('common:vote_gallery_sample', 'Content will appear here.'),
  } as ContentCard
  return (
    <div className="vote-gallery preview" inert>
      <header>
        <h4 dir="auto">{card.title}</h4>
      </header>
      <div className="new-post-box">
        <PostboxPromptButton isAnonymous defaultPromptText={source?.cardPrompt} onClick={doNothing} />
      </div>
      <VoteOrSkipButton
        childrenFromCard={[sample]}
        fetchMore={() => Promise.resolve()}
        startPolling={doNothing}
        stopPolling={doNothing}
        hideTopRightDropdown
        backgroundImage={source?.bgImage}
      />
    </div>
  )
}
