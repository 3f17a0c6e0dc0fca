import { removeById } from 'qv-core/client/listUpdates'
import { useUpdateTagsOnCardMutation } from 'qv-core/graphql/card/generated/mutations'
import type { TagFragment } from 'qv-core/graphql/tag/generated/fragments'
import { useGetTagsQuery } from 'qv-core/graphql/tag/generated/queries'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useSafeTimeout } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { IconButton } from '../../../../dsc/button/IconButton'
import { EmptyState } from '../../../../dsc/feedback/EmptyState'
import { LoaderBar } from '../../../../dsc/feedback/LoaderBar'
import { LoadFailure } from '../../../../dsc/feedback/LoadFailure'
import { CloseIcon } from '../../../../dsc/icons'
import { Checkbox } from '../../../../dsc/input/Checkbox'
import { SearchOverlayInput } from '../../../../dsc/input/SearchOverlayInput'
import { useConfirmBeforeClosing, useGuardedClose } from '../../../../dsc/overlay/useCloseGuard'
import type { CardScreenProps } from '../../screens'
import './CardTagsForm.css'
import { NewTagField } from './NewTagField'
import { useNewTag } from './useNewTag'

/** How long the confirmation is shown before the form closes, in ms. */
const CLOSE_DELAY = 300

export default function CardTagsForm({ card, close }: CardScreenProps) {
  const { t } = useTranslation()
  const leave = useGuardedClose(close)
  const [savedTags] = useState<readonly TagFragment[]>(card.tags?.results ?? [])
  const [selection, setSelection] = useState(savedTags)
  const [searchQuery, setSearchQuery] = useState('')
  const wait = useSafeTimeout()
  const search = useGetTagsQuery({ variables: { searchQuery }, fetchPolicy: 'cache-and-network' })
  const [updateTags, saving] = useUpdateTagsOnCardMutation()
  const { status, ...newTag } = useNewTag({ failure: 'There was an error', onCreated: () => search.refetch() })
  useConfirmBeforeClosing(newTag.label !== '' || !isSame(selection, savedTags))
  const tags = (search.data ?? search.previousData)?.getTags?.results

  const toggle = (tag: TagFragment) =>
    setSelection((previous) => (previous.some(({ _id }) => _id === tag._id) ? removeById(previous, tag._id) : [...previous, tag]))

  async function save() {
    newTag.clearStatus()
    try {
      const [before, tags] = [savedTags, selection].map((each) => each.map(({ _id }) => _id))
      await updateTags({ variables: { cardUrl: card.url ?? '', tags, before } })
    } catch {
      // The footer shows the error.
      return
    }
    await wait(CLOSE_DELAY)
    close()
  }

  const saved = saving.data && 'Successfully Updated Tags!'
  const savingStatus = saving.loading ? 'Saving...' : saving.error ? 'There was an error' : saved
  return (
    <section className="card-tags-form">
      <LoaderBar isLoading={search.loading || saving.loading} error={saving.error} />
      <header>
        <div>
          <h2>Add/Edit Tags</h2>
          <IconButton label={t('common:close', 'Close')} onClick={leave}>
            <CloseIcon />
          </IconButton>
        </div>
        <SearchOverlayInput isSearchOverlayOpen placeholder="Search Tags..." value={searchQuery} onChange={setSearchQuery} />
        <NewTagField {...newTag} />
      </header>
      <ul aria-busy={search.loading}>
        {tags?.map((tag) => (
          <li key={tag._id}>
            <label htmlFor={tag._id}>
              #{tag.label}
              <Checkbox id={tag._id} value={selection.some(({ _id }) => _id === tag._id)} onChange={() => toggle(tag)} />
            </label>
          </li>
        ))}
        {tags?.length === 0 && <EmptyState customClass="card-tags-none" declaration="No Tags Found" type="nocontent" />}
      </ul>
      {search.error && !search.loading && <LoadFailure error={search.error} retry={search.refetch} />}
      <footer>
        <p role="status">{status || savingStatus}</p>
        <Button loading={saving.loading} onClick={save}>
          Save Tags
        </Button>
      </footer>
    </section>
  )
}
