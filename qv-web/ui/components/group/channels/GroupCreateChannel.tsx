import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAttachedChapterMutation } from 'qv-core/graphql/card/generated/mutations'
import { GetTemplatesAvailableToUser } from 'qv-core/graphql/card/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '../../../dsc/button/IconButton'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { PlusIcon } from '../../../dsc/icons'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { useLoadingModal } from '../../generic/useLoadingModal'
import { ChannelTemplateResult } from '../../shelf/ChannelTemplateResult'
import './GroupCreateChannel.css'

const PAGE_SIZE = 20
const LONGEST_TITLE = 256

/** Adds a channel to a group, blank or from a template, and goes there. */
export default function GroupCreateChannel({ bookURL }: { bookURL: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.groupDashboard.create_channel' })
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  const showWhile = useLoadingModal()
  const [title, setTitle] = useState('')
  const [attachChapter] = useAttachedChapterMutation({ refetchQueries: ['GroupDashboard'] })

  function create(name: string, templateUrl?: string) {
    if (!name.trim()) return
    showWhile({
      message: t('creating_channel', 'Creating the channel'),
      failure: t('channel_not_created', 'The channel could not be created. Please try again.'),
      async run() {
        const { data } = await attachChapter({ variables: { parentUrl: bookURL, title: name, authorID: currentUser?._id, templateUrl } })
        navigate(data?.attachedChapter?.reference?.href ?? '')
      },
    })
  }
  function submit(event: FormEvent) {
    event.preventDefault()
    create(title)
  }

  return (
    <section className="create-channel">
      <h2>{t('new_channel', 'New Channel')}</h2>
      <form onSubmit={submit}>
        <FilledTextField label={t('title', 'Title')} value={title} onChange={(text) => setTitle(text.slice(0, LONGEST_TITLE))} />
        <IconButton type="submit" variant="primary" label={t('create_blank', 'Create the channel')} disabled={!title.trim()}>
          <PlusIcon />
        </IconButton>
      </form>
      <ChannelTemplates choose={(templateTitle, url) => create(title.trim() ? title : templateTitle, url)} />
    </section>
  )
}

function ChannelTemplates({ choose }: { choose(title: string, url: string): void }) {
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: {
      query: GetTemplatesAvailableToUser,
      options: { variables: { type: 'chapter', limit: PAGE_SIZE } },
    },
  })
  const { data, loading } = queryResult
  const page = data?.getTemplatesAvailableToUser
  return (
    <ul>
      {page?.results?.map(({ _id, title, description, media, url }) => (
        <ChannelTemplateResult key={_id} item={{ title, description, url, thumb: media?.thumb }} handleSelectedTemplate={choose} />
      ))}
      {(page?.hasMore || (loading && !page)) && (
        <li ref={setRef}>
          <LoadingIndicator type="skeleton" count={1} />
        </li>
      )}
    </ul>
  )
}
