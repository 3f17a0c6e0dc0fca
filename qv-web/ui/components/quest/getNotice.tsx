import { useTranslation } from 'react-i18next'
import type { ContentCard } from '../card/contentCard'
import { PrivateContentWall } from '../card/PrivateContentWall'
import { NotFoundPage } from '../generic/NotFoundPage'
import { PrivateWall } from '../generic/PrivateWall'

type Asked = Partial<Pick<ContentCard, 'title' | 'author' | 'reference'>>

/** What stands in place of something that is gone, or not open to this person: of that the server tells neither title nor author. */
export function getNotice(card: Asked | null | undefined) {
  if (card === null) return <NotFoundPage />
  return card?.title === null && card.author === null ? <PrivateNotice card={card} /> : undefined
}

function PrivateNotice({ card }: { card: Asked }) {
  const { t } = useTranslation()
  if (card.reference?.groupSource) return <PrivateContentWall card={{ reference: card.reference }} />
  return <PrivateWall text={t('common:quest.private', 'This is private.')} />
}
