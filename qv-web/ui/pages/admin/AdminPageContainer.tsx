import { AdminPage, useAdminPageQuery } from 'qv-core/graphql/card/generated/queries'
import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ImportAccounts } from '../../components/administration/ImportAccounts'
import { PushTokenButton } from '../../components/administration/PushTokenButton'
import { Reports } from '../../components/administration/Reports'
import { SummaryCard } from '../../components/administration/SummaryCard'
import { CARD_LIBRARY, CARD_SHELF } from '../../components/card/cardTypes'
import { isAliasItem } from '../../components/card/contentCard'
import { useReopenedForm } from '../../components/editing/storedFormDraft'
import { PledgeCardAdmin } from '../../components/pledge/screens'
import { CollectionCardBody } from '../../components/shelf/CollectionCardBody'
import { LibraryForm } from '../../components/shelf/screens'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { SkeletonList } from '../../dsc/feedback/SkeletonList'
import { focusNonInteractive } from '../../dsc/overlay/focusNonInteractive'
import { Lightbox } from '../../dsc/overlay/Lightbox'
import './AdminPageContainer.css'

const activeQuery = { query: AdminPage }

/** The libraries, cards, pledges and reports that the user administers. */
export default function AdminPageContainer() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.admin.adminPageBody' })
  const [isCreating, setIsCreating] = useState(false)
  useReopenedForm('libraries', { library: () => setIsCreating(true) })
  const { data, error, refetch } = useAdminPageQuery()
  if (!data) return error ? <LoadFailure error={error} retry={refetch} /> : <SkeletonList />
  const user = data.currentUser
  if (!user) return <p className="admin-page">You must be logged in to access admin.</p>

  const canCreateType = (type: string) => Boolean(user.canCreate?.some((each) => each === type || each === '*'))
  const canCreateReports = Boolean(user.roles?.platformFeatures?.createReports)
  const administered = user.roles?.adminOf ?? []
  const libraries = administered.filter(({ type }) => type === CARD_LIBRARY)
  const others = administered.filter(({ type }) => type !== CARD_LIBRARY)
  return (
    <div className="admin-page">
      <h1 className="out-of-sight">{t('title', 'Administration')}</h1>
      {canCreateType(CARD_LIBRARY) && (
        <Button variant="secondary" className="admin-create" onClick={() => setIsCreating(true)}>
          {t('create_new_library', 'New library')}
        </Button>
      )}
      <ScrollToNewest count={libraries.length}>
        {libraries.map((card) => (
          <CollectionCardBody key={card._id} card={card} activeQuery={activeQuery} browseEnable shelfCreation={canCreateType(CARD_SHELF)} />
        ))}
      </ScrollToNewest>
      {others.length > 0 && (
        <div className="admin-cards">
          {others.map((card) => (
            <SummaryCard key={card._id} card={card} />
          ))}
        </div>
      )}
      {user.pledgeReports?.results?.flatMap(({ _id, aliases, loggedInUserCanEdit }) =>
        aliases
          ?.filter(isAliasItem)
          .filter(({ item }) => item?.pledgeItems)
          .map((alias) => <PledgeCardAdmin key={_id + alias.url} alias={alias} isEditor={loggedInUserCanEdit} />),
      )}
      <Reports reports={user.reports ?? []} canCreateReport={canCreateReports} />
      {canCreateReports && <ImportAccounts />}
      <PushTokenButton />
      <Lightbox isMounted={isCreating} close={() => setIsCreating(false)} darkMode>
        {(close) => <LibraryForm activeQuery={activeQuery} close={close} />}
      </Lightbox>
    </div>
  )
}

/** Scrolls to a record that was just added at the end, so that the user can continue there. */
function ScrollToNewest({ count, children }: { count: number; children: ReactNode }) {
  const list = useRef<HTMLDivElement>(null)
  const previousCount = useRef(count)
  useEffect(() => {
    const newest = count > previousCount.current ? list.current?.lastElementChild : undefined
    previousCount.current = count
    newest?.scrollIntoView({ block: 'center', behavior: scrollBehavior() })
    focusNonInteractive(newest?.querySelector('h2') ?? null)
  }, [count])
  return (
    <div ref={list} className="admin-libraries">
      {children}
    </div>
  )
}
