import { formatDate } from 'qv-core/utilities/formatDate'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { ArrowRightIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { SuperFullScreenController } from '../../../dsc/overlay/FullScreenController'
import { CardTitle } from '../CardTitle'
import type { CardBodyProps } from '../cardKinds'
import { BlogContent } from './BlogContent'
import './BlogItem.css'
import { CoverCard } from './CoverCard'

/** The cover of an article. A click opens the article in full screen. */
export default function BlogItem({ card, displaySocialHeader }: Pick<CardBodyProps, 'card' | 'displaySocialHeader'>) {
  const { t } = useTranslation()
  const { pathname, hash } = useLocation()
  // Open the article at once if the URL contains one of its headings.
  const [isOpen, setIsOpen] = useState(pathname === `/c/${card.url}` && hash.startsWith('#heading-'))
  const { title, media, date } = card
  const author = displaySocialHeader ? card.author?.profile : undefined
  const untitled = t('common:imports.qvWeb.ui.components.card.mediaCard.bodyItems.blogItem.untitled', 'Untitled')
  return (
    <>
      <button type="button" className="blog-item" onClick={() => setIsOpen(true)}>
        <CoverCard title={title} picture={media?.thumb}>
          <span className="cover-card-eyebrow">{formatDate(date?.publish, 'ddd MMM DD YYYY')}</span>
          <CardTitle>{title || untitled}</CardTitle>
          <span className="blog-item-end">
            {author && <Avatar name={author.full_name} picture={author.picture} size={28} />}
            {author?.full_name}
            <ArrowRightIcon />
          </span>
        </CoverCard>
      </button>
      <SuperFullScreenController open={isOpen} setOpen={setIsOpen} title={title || untitled}>
        {isOpen && <BlogContent card={card} displaySocialHeader={displaySocialHeader} />}
      </SuperFullScreenController>
    </>
  )
}
