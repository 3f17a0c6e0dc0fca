import type { MessageContact } from '../MessagingProvider'

interface ThreadForm {
  messageContacts: readonly MessageContact[]
  groupName: string
}

const isNamedGroup = ({ messageContacts, groupName }: ThreadForm) => messageContacts.length > 1 && groupName.trim() !== ''

export const canStartThread = (form: ThreadForm) => form.messageContacts.length === 1 || isNamedGroup(form)
export const canSaveThread = isNamedGroup
