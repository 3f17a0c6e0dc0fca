import { formatCount } from 'qv-core/utilities/numbers'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { Avatar } from '../../dsc/image/Avatar'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { CardTitle } from '../card/CardTitle'
import { shorten } from '../card/cardRow'
import { usePlainText } from '../search/usePlainText'
import './PledgeCard.css'
import { PledgersList } from './PledgersList'
import PledgeTasks from './PledgeTasks'
import type { CardWithTasks } from './pledge'
import { usePledgeText } from './usePledgeText'

const BODY_LENGTH = 144
const MAX_PLEDGERS = 5

interface PledgeCardProps {
  item: CardWithTasks | null | undefined
  /** Describes all tasks together. */
  body?: string | null
  loggedInUserCanEdit?: boolean | null
  cardRefetch(): Promise<unknown>
}

/** A pledge with its tasks, the people who keep it, and buttons to report a task. */
export function PledgeCard({ item, body, loggedInUserCanEdit, cardRefetch }: PledgeCardProps) {
  const { t } = useTranslation()
  const { newModal } = useModal(CENTERED)
  const toPlainText = usePlainText()
  const text = usePledgeText(item?.whitelabelVerbage)
  if (!item?.pledgeItems) return null
  const { title, author, whitelabelVerbage, pledgeItems } = item
  const { pledgers, totalPledgers } = pledgeItems
  return (
    <section className="pledge-card">
      <CardTitle>{title}</CardTitle>
      {body && <p dir="auto">{shorten(toPlainText(body), BODY_LENGTH)}</p>}
      {author && (
        <p className="pledge-author">
          {t('common:global.prepositions.by', 'by')} <Link to={`/u/${author._id}`}>{author.profile?.full_name}</Link>
        </p>
      )}
      <div className="pledgers">
        {pledgers?.slice(0, MAX_PLEDGERS).map(({ _id, profile }) => (
          <Link key={_id} to={`/u/${_id}`} aria-label={profile?.full_name ?? undefined} title={profile?.full_name ?? undefined}>
            <Avatar name={profile?.full_name} picture={profile?.picture} size={32} />
          </Link>
        ))}
        <button
          type="button"
          disabled={!pledgers?.length}
          onClick={() => newModal(<PledgersList cardId={item._id} whitelabelVerbage={whitelabelVerbage} />)}
        >
          {formatCount(totalPledgers)} {text('pledgers', 'taking part')}
        </button>
      </div>
      <PledgeTasks item={item} isEditor={Boolean(loggedInUserCanEdit)} cardRefetch={cardRefetch} />
    </section>
  )
}
