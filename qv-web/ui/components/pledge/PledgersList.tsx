import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import { CommunityRow } from '../social/CommunityRow'
import type { CardOfTasks } from './pledge'
import { usePledgeText, type Wording } from './usePledgeText'

interface PledgersListProps {
  pledgers: NonNullable<NonNullable<CardOfTasks['pledgeItems']>['pledgers']>
  whitelabelVerbage: Wording
}

export function PledgersList({ pledgers, whitelabelVerbage }: PledgersListProps) {
  const text = usePledgeText(whitelabelVerbage)
  const { closeModal } = useModal()
  return (
    <CenterModalHeaderFooter className="pledgers-list" title={text('pledgers', 'taking part')}>
      <ul>
        {pledgers.map(({ _id, profile }) => (
          <CommunityRow key={_id} isPerson name={profile?.full_name} picture={profile?.picture} to={`/u/${_id}`} onClick={closeModal} />
        ))}
      </ul>
    </CenterModalHeaderFooter>
  )
}
