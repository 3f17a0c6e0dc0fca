import { useCurrentUser } from 'qv-core/client/currentUser'
import { useCreateMessageThreadMutation } from 'qv-core/graphql/message/generated/mutations'
import { useNavigate } from 'react-router'
import { useModal } from '../../dsc/overlay/useModal'
import { useAction } from '../generic/useAction'

/** Creates a conversation and opens it. */
export function useCreateNewMessage() {
  const navigate = useNavigate()
  const [createMessageThread] = useCreateMessageThreadMutation()

  /** `otherUser` is shown above the conversation while it loads. */
  const [createNewMessage, { isRunning }] = useAction(async (participants: string[], onCreated?: () => void, otherUser?: object) => {
    const { data } = await createMessageThread({ variables: { input: { participants } } })
    const thread = data?.createMessageThread
    if (!thread) return
    onCreated?.()
    navigate(`/messages/${thread._id}`, { state: { otherUser } })
  })
  return { createNewMessage, loading: isRunning }
}

/** Opens the viewer's conversation with a person. */
export function useMessagePerson() {
  const { currentUser } = useCurrentUser()
  const { closeAllModals } = useModal()
  const { createNewMessage, loading } = useCreateNewMessage()

  function messagePerson(person: { _id: string }) {
    if (!currentUser) return
    closeAllModals()
    createNewMessage([currentUser._id, person._id], undefined, person)
  }
  return { messagePerson, loading }
}
