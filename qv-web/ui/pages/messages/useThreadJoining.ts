import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { useAddUserToMessageThreadMutation } from 'qv-core/graphql/message/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { startSession } from '../../components/account/login/startSession'

interface Visitor {
  name: string
  photo?: string
}

/** Joins a conversation with the user's account, or as a visitor, who gets an account with only a name. */
export function useThreadJoining(messageThreadId: string, groupId: string | undefined) {
  const { t } = useTranslation()
  const client = useApolloClient()
  const navigate = useNavigate()
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [visitor, setVisitor] = useState<Visitor>({ name: '' })
  const [error, setError] = useState('')
  const [isJoining, setIsJoining] = useState(false)
  const [addUser] = useAddUserToMessageThreadMutation()

  async function enter() {
    const person = currentUser ? { userId: currentUser._id } : { ephemeralUserName: visitor.name, ephemeralUserPhoto: visitor.photo }
    const { data } = await addUser({ variables: { messageThreadId, groupId, ...person } })
    const { ephemeralUserToken, redirectToThread } = data?.addUserToMessageThread ?? {}
    if (!currentUser) {
      if (!ephemeralUserToken) return
      await startSession(client, ephemeralUserToken)
      await refetchCurrentUser()
    }
    if (redirectToThread) navigate(`/messages/${messageThreadId}`, { replace: true })
  }

  async function join() {
    setError('')
    if (!currentUser && !visitor.name.trim()) return setError(t('common:imports.qvWeb.ui.pages.join.name_required', 'Name is required'))
    setIsJoining(true)
    try {
      await enter()
    } catch (failure) {
      setError((failure as Error).message)
    }
    setIsJoining(false)
  }

  function change(values: Partial<Visitor>) {
    setVisitor({ ...visitor, ...values })
    setError('')
  }
  return { visitor, change, error, isJoining, join }
}
