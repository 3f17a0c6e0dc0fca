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
  const writer = displaySocialHeader ? author?.profile : undefined
  return (
    <article className="blog-content">
      <CoverCard title={title} picture={media?.thumb}>
        <span className="cover-card-eyebrow">{formatDate(date?.publish, 'ddd MMM DD YYYY')}</span>
        <h1 dir="auto">{title || t('untitled', 'Untitled')}</h1>
        {writer && (
          <p className="blog-content-author">
            <Avatar name={writer.full_name} picture={writer.picture} />
            {`${t('written_by', 'Written by')} ${writer.full_name || t('anonymous', 'somebody')}`}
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
