import { useBlockedUsersQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { PagedList } from '../../components/generic/PagedList'
import { UnblockButton } from '../../components/social/UnblockButton'
import { Row } from '../../dsc/list/Row'

/** The people whom the user has blocked, with buttons to unblock them. */
export function BlockedPeople() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.settings.blocked' })
  const { data, loading, error, refetch } = useBlockedUsersQuery()
  const people = { items: data?.blockedUsers ?? undefined, isLoading: loading, error, refetch }
  return (
    <section className="account-section">
      <h2>{t('title', 'Blocked People')}</h2>
      <p>{t('explanation', "You can't see each other's posts or send each other messages. You both stay in the groups you share.")}</p>
      <PagedList list={people} empty={{ declaration: t('nobody', "You haven't blocked anybody") }}>
        {(blocked) => (
          <ul>
            {blocked.map(({ _id, profile }) => (
              <Row
                key={_id}
                element="li"
                avatar={{ name: profile?.full_name, picture: profile?.picture }}
                end={<UnblockButton userId={_id} />}
              >
                <strong>{profile?.full_name}</strong>
              </Row>
            ))}
          </ul>
        )}
      </PagedList>
    </section>
  )
}
