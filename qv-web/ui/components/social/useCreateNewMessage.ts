import { useCurrentUser } from 'qv-core/client/currentUser'
import { useCreateMessageThreadMutation } from 'qv-core/graphql/message/generated/mutations'
import { useNavigate } from 'react-router'
import { useModal } from '../../dsc/overlay/useModal'
import { useFailureToast } from '../generic/useFailureToast'

/** Begins a conversation and opens it. */
export function useCreateNewMessage() {
  const navigate = useNavigate()
  const sayFailure = useFailureToast()
  const [createMessageThread, { loading, error, data }] = useCreateMessageThreadMutation()

  /** `otherUser` is shown above the conversation until that is loaded. */
  async function createNewMessage(participants: string[], onCreated?: () => void, otherUser?: object) {
    try {
      const { data } = await createMessageThread({ variables: { input: { participants } } })
      const thread = data?.createMessageThread
      if (!thread) return
      onCreated?.()
      navigate(`/messages/${thread._id}`, { state: { otherUser } })
    } catch (error) {
      sayFailure(error)
    }
  }
  return { createNewMessage, loading, error, data }
}

/** Opens the viewer's conversation with somebody. */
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
