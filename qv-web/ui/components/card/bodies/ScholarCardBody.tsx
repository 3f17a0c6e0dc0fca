import { isWebUrl } from 'qv-core/config/urls'
import { formatDate } from 'qv-core/utilities/formatDate'
import { compact } from 'qv-core/utilities/objects'
import { useId, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { DownloadIcon, InfoIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { CardTitle } from '../CardTitle'
import type { ContentCard } from '../contentCard'
import { getDownloadUrl } from '../fileUrls'
import './CoverCard.css'
import './ScholarCardBody.css'

/** A scientific article with its publication data. */
export default function ScholarCardBody({ card }: { card: ContentCard }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.scholarCard.scholarCardBody' })
  const [isOpen, setIsOpen] = useState(false)
  const abstractId = useId()
  const { publicationType, category, journalName, issue, date, organization, fileURL, abstract, authors } = card.meta?.research ?? {}
  const details = compact([journalName, date || formatDate(card.date?.publish, 'MMM D, YYYY'), issue])
  const file = getDownloadUrl(fileURL)
  return (
    <article className="mc-media-item research-item">
      <div>
        <p className="cover-card-eyebrow">{compact([publicationType, category]).join(' | ')}</p>
        <CardTitle>{card.title}</CardTitle>
        <p>{details.join(' | ')}</p>
        {authors && authors.length > 0 && <p>{`${t('byAuthor', 'By')} ${authors.join(', ')}`}</p>}
        {isWebUrl(organization) ? <SmartLink to={organization}>{organization}</SmartLink> : organization && <p>{organization}</p>}
      </div>
      <Avatar picture={card.media?.icon || getDefaultThumbImage(card.title)} size={72} isPerson={false} />
      <div className="cover-card-actions">
        {abstract && (
          <Button
            variant="secondary"
            size="small"
            icon={<InfoIcon size={16} />}
            aria-expanded={isOpen}
            aria-controls={abstractId}
            onClick={() => setIsOpen(!isOpen)}
          >
            {t('info', 'Abstract')}
          </Button>
        )}
        {file && (
          <SmartLink to={file} className="button button-secondary button-small">
            <DownloadIcon size={16} />
            {t('download', 'Download')}
          </SmartLink>
        )}
      </div>
      <p id={abstractId} hidden={!isOpen} dir="auto">
        {abstract}
      </p>
    </article>
  )
}
