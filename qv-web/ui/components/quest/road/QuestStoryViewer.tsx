import { useTranslation } from 'react-i18next'
import { CloseIcon } from '../../../dsc/icons'
import { getStoryPictures } from '../../card/bodies/StoryCard'
import { StoryPlayer } from '../../card/bodies/StoryPlayer'
import type { ContentCard } from '../../card/contentCard'
import './QuestStoryViewer.css'

interface QuestStoryViewerProps {
  card: Pick<ContentCard, 'aliases'>
  /** Called after the last picture, and when the user closes the story. */
  onAllStoriesEnd?(): void
}

/** A story that fills the height of the window. */
export function QuestStoryViewer({ card, onAllStoriesEnd }: QuestStoryViewerProps) {
  const { t } = useTranslation()
  return (
    <div className="quest-story-viewer">
      <StoryPlayer pictures={getStoryPictures(card)} onEnd={onAllStoriesEnd} />
      <button type="button" className="x-button" aria-label={t('common:close', 'Close')} onClick={onAllStoriesEnd}>
        <CloseIcon size={30} />
      </button>
    </div>
  )
}
