import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAttachedChapterMutation } from 'qv-core/graphql/card/generated/mutations'
import { GetTemplatesAvailableToUser } from 'qv-core/graphql/card/generated/queries'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { usePagedList } from '../../generic/PagedList'
import { useLoadingModal } from '../../generic/useLoadingModal'
import { NewFromTemplate } from '../create/NewFromTemplate'

const PAGE_SIZE = 20

/** Creates a channel, blank or from a template, and opens it. */
export default function GroupCreateChannel({ bookURL }: { bookURL: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.groupDashboard.create_channel' })
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  const showWhile = useLoadingModal()
  const [attachChapter] = useAttachedChapterMutation({ refetchQueries: ['GroupDashboard'] })
  const templates = usePagedList({
    query: GetTemplatesAvailableToUser,
    variables: { type: 'chapter', limit: PAGE_SIZE },
    getPage: ({ getTemplatesAvailableToUser }) => getTemplatesAvailableToUser,
  })

  const create = (title: string, templateUrl?: string | null) =>
    showWhile({
      message: t('creating_channel', 'Creating the channel'),
      failure: t('channel_not_created', 'The channel could not be created. Please try again.'),
      async run() {
        const { data } = await attachChapter({ variables: { parentUrl: bookURL, title, authorID: currentUser?._id, templateUrl } })
        navigate(data?.attachedChapter?.reference?.href ?? '')
      },
    })

  return (
    <NewFromTemplate
      type="channel"
      draftKey={bookURL}
      heading={t('new_channel', 'Create Channel')}
      label={t('title', 'Title')}
      buttonLabel={t('create_blank', 'Create the channel')}
      templates={templates}
      describe={({ title, description, url, media }) => ({ title, description, url, thumb: media?.thumb })}
      create={(name, template) => create(name.trim() ? name : (template?.title ?? ''), template?.url)}
    />
  )
}
