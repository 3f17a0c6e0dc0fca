import { useGetGroupCustomFieldCsvQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { DownloadIcon } from '../../../dsc/icons'
import type { GroupDetails } from '../group'
import './AnswersCsv.css'

/** Without it, spreadsheet programs misread accented characters. */
const BYTE_ORDER_MARK = '\uFEFF'

interface AnswersCsvProps {
  group: Pick<GroupDetails, '_id' | 'profile'>
  /** Labels of the two buttons. */
  generate: string
  download: string
}

/** The members' answers from the sign-up as a CSV file, generated on request. */
export function AnswersCsv({ group, generate, download }: AnswersCsvProps) {
  const [isRequested, setIsRequested] = useState(false)
  const { data, loading, error, refetch } = useGetGroupCustomFieldCsvQuery({
    variables: { groupId: group._id },
    skip: !isRequested,
    fetchPolicy: 'network-only',
  })
  if (error) return <LoadFailure error={error} retry={refetch} />
  if (loading || !data) {
    return (
      <Button variant="secondary" size="small" className="answers-csv" loading={loading} onClick={() => setIsRequested(true)}>
        {generate}
      </Button>
    )
  }
  return (
    <a
      className="button button-primary button-small answers-csv"
      href={`data:text/csv;charset=utf-8,${encodeURIComponent(BYTE_ORDER_MARK + (data.getGroupCustomFieldCsv ?? ''))}`}
      download={`${group.profile?.full_name}-customFields.csv`}
    >
      <DownloadIcon size={18} />
      {download}
    </a>
  )
}
