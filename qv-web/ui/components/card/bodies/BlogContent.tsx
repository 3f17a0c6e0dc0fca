import { formatDate } from 'qv-core/utilities/formatDate'
import { useTranslation } from 'react-i18next'
import { Avatar } from '../../../dsc/image/Avatar'
import { RichTextEditor } from '../../../dsc/markdown/RichTextEditor'
import type { CardBodyProps } from '../cardKinds'
import './BlogContent.css'
import { CoverCard } from './CoverCard'

/** The full text of an article. */
export function BlogContent({ card, displaySocialHeader }: Pick<CardBodyProps, 'card' | 'displaySocialHeader'>) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.portalContent.blogContent' })
  const { title, body, media, date, author } = card
  const shownAuthor = displaySocialHeader ? author?.profile : undefined
  return (
    <article className="blog-content">
      <CoverCard title={title} picture={media?.thumb}>
        <span className="cover-card-eyebrow">{formatDate(date?.publish, 'ddd MMM DD YYYY')}</span>
        <h1 dir="auto">{title || t('untitled', 'Untitled')}</h1>
        {shownAuthor && (
          <p className="blog-content-author">
            <Avatar name={shownAuthor.full_name} picture={shownAuthor.picture} />
            {`${t('written_by', 'Written by')} ${shownAuthor.full_name || t('anonymous', 'somebody')}`}
          </p>
        )}
      </CoverCard>
      <div dir="auto">
        <RichTextEditor
          readOnly
          editorKey={body ?? undefined}
          className="full-editor-blog"
          placeholder="Start writing!"
          defaultValue={body ?? ''}
        />
      </div>
    </article>
  )
}
