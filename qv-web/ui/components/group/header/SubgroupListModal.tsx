import { ListChildGroups, type ListChildGroupsQueryVariables } from 'qv-core/graphql/user/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { Link } from 'react-router'
import { EmptyState } from '../../../dsc/feedback/EmptyState'
import { ChevronRightIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { ModalLoading } from '../../../dsc/overlay/ModalLoading'
import { useModal } from '../../../dsc/overlay/useModal'
import type { DashboardGroup } from '../group'
import { useGroupText } from '../groupText'
import './SubgroupListModal.css'
import { subgroupLabel } from './subgroupLabel'

/** All groups below a group. */
export default function SubgroupListModal({ group }: { group: DashboardGroup }) {
  const text = useGroupText(undefined)
  const { closeAllModals } = useModal()
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: {
      query: ListChildGroups,
      options: {
        variables: { _id: group._id } as ListChildGroupsQueryVariables,
      },
    },
    customNextPage({ data, fetchMore }) {
      const page = data?.groupById?.childGroups
      if (page?.hasMore) fetchMore({ variables: { cursor: page.cursor } }).catch(() => undefined)
    },
  })
  const { data, loading } = queryResult
  const subgroups = data?.groupById?.childGroups?.results
  const { full_name, picture } = group.profile ?? {}

  return (
    <section className="subgroup-list">
      <header>
        <Avatar name={full_name} picture={picture} size={64} isPerson={false} />
        <div>
          <h2>{full_name}</h2>
          <p>{subgroupLabel(group)}</p>
        </div>
      </header>
      {!subgroups && loading && <ModalLoading message={text('groups_loading', 'Loading Groups')} />}
      {subgroups?.length === 0 && <EmptyState type="nocontent" declaration="No Subgroups Found" />}
      <ul>
        {subgroups?.map(({ _id, profile }, index) => (
          <li key={_id} ref={index === subgroups.length - 1 ? setRef : undefined}>
            <Link to={`/g/${_id}`} onClick={closeAllModals}>
              <Avatar name={profile?.full_name} picture={profile?.picture} size={48} isPerson={false} />
              <span>
                <strong>{profile?.full_name}</strong>
                <small>{profile?.short_bio}</small>
              </span>
              <ChevronRightIcon />
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
