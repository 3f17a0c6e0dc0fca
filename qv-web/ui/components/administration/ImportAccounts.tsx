import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useBulkGenerateUsersFromCsvMutation } from 'qv-core/graphql/user/generated/mutations'
import type { AccountImport } from 'qv-core/rules/accountImport'
import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { useFileUpload } from '../../dsc/upload/useFileUpload'
import { useAction } from '../generic/useAction'

/** Creates accounts for the people in a CSV file, and lists those for whom it failed. */
export function ImportAccounts() {
  const [result, setResult] = useState<AccountImport>()
  const [generate] = useBulkGenerateUsersFromCsvMutation()
  const [importFile, { isRunning, error: failure }] = useAction(
    async (csvFileUrl: string) => {
      setResult(undefined)
      const { data } = await generate({ variables: { csvFileUrl } })
      setResult(data?.bulkGenerateUsersFromCsv as AccountImport)
    },
    { showsError: true },
  )
  const { handleFileSelect, isLoading, error } = useFileUpload({
    fileType: ['text/csv', '.csv'],
    onUpload: (url) => url && importFile(url),
  })
  const problem = error?.message ?? failure
  const template = APP_CONFIG.public.bulkGenerateUserTemplate
  return (
    <section className="admin-section">
      <h2>People</h2>
      <div className="admin-actions">
        <Button loading={isLoading || isRunning} onClick={handleFileSelect}>
          Bulk Upload Users
        </Button>
        {template && (
          <a href={template} download>
            Download Template.
          </a>
        )}
      </div>
      {problem && <p role="alert">{problem}</p>}
      {result && (
        <div role="status">
          <strong>
            New accounts: {result.created}. Rows skipped: {result.refused.length}.
          </strong>
          <ul className="admin-refused">
            {result.refused.map(({ line, row, reason }) => (
              <li key={line}>
                <span>
                  {line}: {row}
                </span>{' '}
                <small>{reason}</small>
              </li>
            ))}
          </ul>
        </div>
      )}
    </section>
  )
}
