import { AdminPage, type AdminPageQuery } from 'qv-core/graphql/card/generated/queries'
import { useGenerateReportMutation } from 'qv-core/graphql/report/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { FilledTextField } from '../../dsc/input/FilledTextField'
import { MultiSelectButtons } from '../../dsc/input/MultiSelectButtons'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import type { SearchSource } from '../../dsc/select/describeSearchSource'
import { SearchBoxCards } from '../../dsc/select/SearchBoxCards'
import { CARD_SHELF } from '../card/cardTypes'
import { useAction } from '../generic/useAction'

type Report = NonNullable<NonNullable<AdminPageQuery['currentUser']>['reports']>[number]

/** The reports that the user has generated, and a button for a new one. */
export function Reports({ reports, canCreateReport }: { reports: Report[]; canCreateReport: boolean }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  if (reports.length === 0 && !canCreateReport) return null
  return (
    <section className="admin-section">
      <h2>Your Reports:</h2>
      <ul className="admin-reports">
        {reports.map(({ _id, title, date, file }) => (
          <li key={_id}>
            <a href={file?.url ?? undefined}>
              {title} - {new Date(date ?? '').toDateString()}
            </a>
          </li>
        ))}
      </ul>
      {canCreateReport && (
        <div className="admin-actions">
          <Button variant="secondary" onClick={() => setIsOpen(true)}>
            {t('common:imports.qvWeb.ui.pages.admin.adminPageBody.generate_new_report', 'New report')}
          </Button>
        </div>
      )}
      <Lightbox isMounted={isOpen} close={() => setIsOpen(false)} darkMode>
        {(close) => <GenerateReportModal handleModalClose={close} />}
      </Lightbox>
    </section>
  )
}

function GenerateReportModal({ handleModalClose }: { handleModalClose(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.reports' })
  const [title, setTitle] = useState('')
  const [selectedShelf, setSelectedShelf] = useState<SearchSource>()
  const [includeBooks, setIncludeBooks] = useState<string[]>([])
  const [chapterOffset, setChapterOffset] = useState('')
  const [generateReport] = useGenerateReportMutation({ refetchQueries: [AdminPage], awaitRefetchQueries: true })
  const [generate, { isRunning, error }] = useAction(
    async () => {
      const offset = Math.max(0, Number.parseInt(chapterOffset, 10) || 0)
      await generateReport({ variables: { input: { title, url: selectedShelf?.url, includeBooks, chapterOffset: offset } } })
      handleModalClose()
    },
    { showsError: true },
  )
  function choose(shelf?: SearchSource) {
    setSelectedShelf(shelf)
    setIncludeBooks([])
  }
  const books = selectedShelf?.children ?? []
  return (
    <div className="admin-report-form">
      <h2>{t('modal_title', 'New report')}</h2>
      <FilledTextField label={t('title', 'Title')} value={title} onChange={setTitle} />
      {selectedShelf ? (
        <div className="admin-actions">
          <span>
            {t('report_for', 'Report for')} <strong>{selectedShelf.title}</strong>
          </span>
          <Button variant="quiet" size="small" onClick={() => choose()}>
            {t('clear_selection', 'Choose another')}
          </Button>
        </div>
      ) : (
        <SearchBoxCards
          type="cards"
          types={[CARD_SHELF]}
          getChildren={15}
          isSelectable={({ type }) => type === CARD_SHELF}
          onSelect={choose}
        />
      )}
      {books.length > 0 && (
        <MultiSelectButtons
          title="Select books to include in report."
          value={includeBooks}
          onChange={setIncludeBooks}
          values={books.map(({ url, title }) => ({ data: url ?? '', display: title }))}
        />
      )}
      <FilledTextField
        label={`${t('chapter_offset', 'Chapters to skip')} (#):`}
        type="number"
        value={chapterOffset}
        onChange={setChapterOffset}
      />
      {error && <p role="alert">{error}</p>}
      <div className="admin-actions">
        <Button disabled={!selectedShelf} loading={isRunning} onClick={generate}>
          {t('generate', 'Generate')}
        </Button>
        <Button variant="quiet" onClick={handleModalClose}>
          {t('cancel', 'Cancel')}
        </Button>
      </div>
    </div>
  )
}
