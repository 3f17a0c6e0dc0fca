import { useTranslation } from 'react-i18next'
import { getEmbedUrl } from '../../components/card/embedUrl'
import { type Course, type CourseLevel, CourseTab } from '../../components/quest/courseLevels'
import { PlayIcon } from '../../dsc/icons'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { Picture } from '../../dsc/image/Picture'
import { useModal } from '../../dsc/overlay/useModal'

interface CourseCardHeaderProps {
  card: Course
  tab: CourseTab
  level: CourseLevel | false
  /** The level's number, counted from 1. */
  number: number
}

const SIZES: Partial<Record<CourseTab, string>> = { level: 'expand', survey: 'contract' }

export function CourseCardHeader({ card, tab, level, number }: CourseCardHeaderProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const isLevel = tab === CourseTab.Level
  const source = isLevel ? level && level.video : card.links?.source
  const video = getEmbedUrl(source || '', true)
  const play = () => newModal(<CourseVideo url={video || ''} />, { className: 'no-min-height no-top-padding' })
  return (
    <header className={`lesson-header course-card-header ${SIZES[tab] ?? ''}`.trimEnd()}>
      <Picture url={card.media?.thumb || getDefaultCoverImage(card.title)} disableLink />
      <div className={`info ${isLevel ? 'shrink' : ''}`.trimEnd()}>
        {video && tab !== CourseTab.Survey && (
          <button type="button" className="course-play" aria-label={t('common:play_video', 'Play the video')} onClick={play}>
            <PlayIcon size={34} />
          </button>
        )}
        <h1>{card.title}</h1>
        {isLevel && <h2>Level {number}</h2>}
      </div>
    </header>
  )
}

const CourseVideo = ({ url }: { url: string }) => (
  <iframe src={url} title={url} width="100%" height="220" className="course-video" allow="autoplay" allowFullScreen />
)
