import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGetMessageThreadQuery } from 'qv-core/graphql/message/generated/queries'
import { VIEW_PERMISSION_SECRET } from 'qv-core/utilities/roles'
import type { FormEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { Navigate, useParams } from 'react-router'
import { ExistingAccountFooter } from '../../components/account/ExistingAccountFooter'
import { FieldErrorMessage } from '../../components/account/FieldErrorMessage'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { NotFoundPage } from '../../components/generic/NotFoundPage'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { TextField } from '../../dsc/input/TextField'
import './JoinMessageThreadPage.css'
import { MessageThreadSummaryCard } from './MessageThreadSummaryCard'
import { useThreadJoining } from './useThreadJoining'
import { VisitorPhoto } from './VisitorPhoto'

/** The page behind a conversation's invitation link. */
export default function JoinMessageThreadPage() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.join' })
  const { t: translate } = useTranslation()
  const { threadId = '' } = useParams()
  const { currentUser } = useCurrentUser()
  const {
    data,
    loading,
    error: failure,
    refetch,
  } = useGetMessageThreadQuery({
    variables: { threadId },
  })
  const thread = data?.getMessageThread
  const { visitor, change, error, isJoining, join } = useThreadJoining(threadId, thread?.group?._id)

  if (currentUser && thread?.participants?.some(({ user }) => user?._id === currentUser._id))
    return <Navigate replace to={`/messages/${threadId}`} />
  if (failure && !thread) return <LoadFailure error={failure} retry={refetch} />
  const group = thread?.group
  const isOpen = thread?.isOpenToJoin ?? false
  if (thread ? !isOpen && group?.settings?.protectionLevel === VIEW_PERMISSION_SECRET : !loading) return <NotFoundPage />

  const instructions = group
    ? t('join_group_and_chat_instructions', "You've been invited to join a group and start chatting!")
    : t('join_chat_instructions', "You've been invited to join a chat!")

  function submit(event: FormEvent) {
    event.preventDefault()
    join()
  }
  return (
    <IntroPageLayout>
      <header>
        <h1>{translate('common:global.welcome', 'Welcome')}</h1>
        <p>{isOpen ? instructions : t('thread_not_joinable', 'This message thread is not joinable')}</p>
      </header>
      <form className="join-thread" noValidate onSubmit={submit}>
        {isOpen && !currentUser && (
          <div className="join-thread-visitor">
            <VisitorPhoto photo={visitor.photo} setPhoto={(photo) => change({ photo })} />
            <TextField
              label={t('name_all_caps', 'NAME')}
              value={visitor.name}
              maxLength={100}
              autoComplete="off"
              onChange={(name) => change({ name })}
            />
          </div>
        )}
        {error && <FieldErrorMessage error={error} />}
        <MessageThreadSummaryCard messageThread={thread} />
        {isOpen && (
          <Button type="submit" loading={isJoining}>
            {group ? t('join_group_and_chat', 'Join Group and Chat') : t('join_chat', 'Join Chat')}
          </Button>
        )}
        {group && !isOpen && (
          <ButtonLink variant="secondary" to={`/g/${group._id}`}>
            {t('view_group_dashboard', 'View Group Dashboard')}
          </ButtonLink>
        )}
      </form>
      {!currentUser && <ExistingAccountFooter />}
    </IntroPageLayout>
  )
}
