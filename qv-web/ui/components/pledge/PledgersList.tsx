import { GetPledgers } from 'qv-core/graphql/card/generated/queries'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import { PagedList, usePagedList } from '../generic/PagedList'
import { CommunityRow } from '../social/CommunityRow'
import { usePledgeText, type Wording } from './usePledgeText'

interface PledgersListProps {
  cardId: string
  whitelabelVerbage: Wording
}

export function PledgersList({ cardId, whitelabelVerbage }: PledgersListProps) {
  const text = usePledgeText(whitelabelVerbage)
  const { closeModal } = useModal()
  const list = usePagedList({ query: GetPledgers, variables: { cardId }, getPage: (data) => data.getPledgers })
  return (
    <CenterModalHeaderFooter className="pledgers-list" title={text('pledgers', 'taking part')}>
      <PagedList list={list}>
        {(pledgers) => (
          <ul>
            {pledgers.map(({ _id, profile }) => (
              <CommunityRow key={_id} isPerson name={profile?.full_name} picture={profile?.picture} to={`/u/${_id}`} onClick={closeModal} />
            ))}
          </ul>
        )}
      </PagedList>
    </CenterModalHeaderFooter>
  )
}
