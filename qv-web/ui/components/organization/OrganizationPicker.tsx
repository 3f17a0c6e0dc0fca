import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddOrganizationMutation } from 'qv-core/graphql/organization/generated/mutations'
import { type SearchOrganizationsQuery, useSearchOrganizationsQuery } from 'qv-core/graphql/organization/generated/queries'
import { compact } from 'qv-core/utilities/objects'
import { useDebouncedState } from 'qv-core/utilities/timers'
import type { FormEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { PlusIcon } from '../../dsc/icons'
import { TextField } from '../../dsc/input/TextField'
import { useModal } from '../../dsc/overlay/useModal'
import { SearchLoader } from '../../dsc/select/SearchLoader'
import { useAction } from '../generic/useAction'
import './OrganizationPicker.css'

type KnownOrganization = NonNullable<NonNullable<SearchOrganizationsQuery['searchOrganizations']>[number]>

/** An organization that was entered before signing up has no `_id` yet. It is created with the account. */
export type Organization = Pick<KnownOrganization, 'name'> & Partial<KnownOrganization>

type Choose = (organization: Organization) => void

function useOrganizationSearch(onOrganizationSelect: Choose) {
  const [addOrganization] = useAddOrganizationMutation()
  const { closeModal } = useModal()
  const { currentUser } = useCurrentUser()
  const [searchInput, actualSearchInput, setSearchInput] = useDebouncedState('')
  const { data, loading, error, refetch } = useSearchOrganizationsQuery({
    variables: { searchQuery: actualSearchInput },
  })

  function selectOrganization(organization: Organization) {
    if (closeModal()) onOrganizationSelect(organization)
  }

  const [create, { isRunning: isCreating }] = useAction(async () => {
    if (!currentUser) return selectOrganization({ name: searchInput.trim() })
    const { data } = await addOrganization({ variables: { input: { name: searchInput } } })
    if (data?.addOrganization) selectOrganization(data.addOrganization)
  })

  const organizations = data?.searchOrganizations && compact(data.searchOrganizations)
  return { searchInput, actualSearchInput, setSearchInput, loading, error, refetch, organizations, selectOrganization, create, isCreating }
}

/** Finds an organization, or creates one with the typed name. Must be rendered inside a modal. */
export function OrganizationPicker({ onOrganizationSelect }: { onOrganizationSelect: Choose }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.organization.OrganizationPicker' })
  const search = useOrganizationSearch(onOrganizationSelect)
  const { searchInput, actualSearchInput, setSearchInput, loading, error, organizations } = search
  const prompt = t('prompt', 'Search for an Organization')

  function submit(event: FormEvent) {
    event.preventDefault()
    if (searchInput.trim()) search.create()
  }

  return (
    <section className="organization-picker">
      <header>
        <h3>{t('title', 'Organizations')}</h3>
        <p>
          {t(
            'instructions',
            'Search for an organization and select from the list below or enter the name of a new organization and click the plus button to create it.',
          )}
        </p>
      </header>
      <form onSubmit={submit}>
        <TextField
          autoComplete="off"
          maxLength={256}
          placeholder={prompt}
          value={searchInput}
          onClick={(event) => event.stopPropagation()}
          onChange={setSearchInput}
          button={
            <IconButton
              type="submit"
              variant="secondary"
              label={t('create', 'Create')}
              disabled={!searchInput.trim()}
              loading={search.isCreating}
            >
              <PlusIcon />
            </IconButton>
          }
        />
      </form>
      <ul>
        {organizations?.map((organization) => (
          <li key={organization._id}>
            <button type="button" onClick={() => search.selectOrganization(organization)}>
              {organization.name}
            </button>
          </li>
        ))}
      </ul>
      {error && !loading && <LoadFailure error={error} retry={search.refetch} />}
      <SearchLoader
        loading={loading}
        emptyResults={!loading && organizations?.length === 0 && actualSearchInput !== ''}
        emptyState={!error && searchInput === '' && actualSearchInput === ''}
        areResults={Boolean(organizations?.length)}
        size={160}
        prompt={prompt}
      />
    </section>
  )
}
