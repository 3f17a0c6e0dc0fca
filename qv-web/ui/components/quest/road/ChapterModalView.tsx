import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useTranslation } from 'react-i18next'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import { CommunityLink } from '../../../dsc/link/CommunityLink'
import { useModal } from '../../../dsc/overlay/useModal'
import type { ContentCard } from '../../card/contentCard'
import { getDefaultFilter } from '../../card/defaultFilter'
import { PrivateContentWall } from '../../card/PrivateContentWall'
import { ChapterBodyHeader } from '../../chapter/ChapterBodyHeader'
import { ChapterFeed } from '../../chapter/ChapterFeed'
import './ChapterModalView.css'
import { type CardPermissions, isInaccessible } from './roadNodes'

/** A chapter in a modal, with its group, its post box and its posts. */
export default function ChapterModalView({ chapter: initialChapter }: { chapter: ContentCard & CardPermissions }) {
  // The cached card is updated when the viewer joins the group here, so that they can post at once.
  const chapter = useSingleCardByURLQuery({ variables: { url: initialChapter.url ?? '' } }).data?.cardByUrl ?? initialChapter
  const { t } = useTranslation('common', { keyPrefix: 'global' })
  const { closeAllModals } = useModal()
  const { title, media, reference } = chapter
  const group = reference?.groupSource?.profile?.full_name
  const [src, srcSet] = getBackgroundImageSet(media?.thumb || getDefaultCoverImage(title))
  return (
    <article className="chapter-modal-view">
      <ImageSetBackground src={src} srcSet={srcSet} className="modal-friendly-chapter-header">
        <CommunityLink to={reference?.href ?? ''} onClick={closeAllModals}>
          <h1>{title}</h1>
          <p>
            {t('nouns.channel', 'Channel')}
            {group && (
              <>
                {' '}
                {t('prepositions.by', 'by')} <b>{group}</b>
              </>
            )}
          </p>
        </CommunityLink>
      </ImageSetBackground>
      <div className="chapter-modal-posts">
        {isInaccessible(chapter) ? (
          <PrivateContentWall card={chapter} />
        ) : (
          <>
            <ChapterBodyHeader chapter={chapter} />
            <ChapterFeed currentTerminalUrl={chapter.url} sortType={getDefaultFilter(chapter)} chapterSettings={chapter.library_settings} />
          </>
        )}
      </div>
    </article>
  )
}
