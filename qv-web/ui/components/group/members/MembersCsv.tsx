import { useGetGroupCustomFieldCsvQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import type { KnownGroup } from '../group'

/** What the members answered when they signed up, as a table to keep. It is made when somebody asks for it. */
export function MembersCsv({ group }: { group: KnownGroup }) {
  const [isWanted, setIsWanted] = useState(false)
  const { data, loading, error } = useGetGroupCustomFieldCsvQuery({
    variables: { groupId: group._id },
    skip: !isWanted,
    fetchPolicy: 'network-only',
  })
  if (error) return <span>There was an error</span>
  if (loading || !data) {
    return (
      <Button variant="quiet" size="small" loading={loading} onClick={() => setIsWanted(true)}>
        {loading ? 'Generating CSV...' : 'Generate CSV of Members'}
      </Button>
    )
  }
  return (
    <a
      className="button button-secondary button-small"
      href={`data:text/csv;charset=utf-8,${encodeURIComponent(data.getGroupCustomFieldCsv ?? '')}`}
      download={`${group.profile?.full_name}-customFields.csv`}
      target="_blank"
      rel="noreferrer"
    >
      Download CSV of Members
    </a>
  )
}
