import { useBulkInviteUsersByEmailMutation, useCancelEmailInviteToGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { use } from 'react'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFilePicker } from '../../../dsc/upload/useFilePicker'
import { useChange } from '../../generic/useChange'
import { useGroupText } from '../groupText'

/** Invites people by their addresses, and takes that back. `refresh` is called after each change. */
export function useInvitations(groupId: string, refresh: () => void) {
  const text = useGroupText(undefined)
  const openPicker = useFilePicker()
  const { showToast } = use(ToastContext)
  const [inviteUsers] = useBulkInviteUsersByEmailMutation()
  const [cancelInvite] = useCancelEmailInviteToGroupMutation()

  async function invite(people: { emailAndNames?: { email: string }[]; csvFileUrl?: string }, success: string) {
    await inviteUsers({ variables: { input: { groupId, host: window.location.host, ...people } } })
    showToast(success, null, 6000)
    refresh()
  }
  const [inviteByEmail] = useChange(
    (emails: readonly string[]) => invite({ emailAndNames: emails.map((email) => ({ email })) }, 'Email invites sent successfully!'),
    { question: ({ length }) => text('confirm_invite_people', 'Invite people by email: {{peopleCount}}?', { peopleCount: length }) },
  )
  const [inviteByFile] = useChange((csvFileUrl: string) =>
    invite({ csvFileUrl }, text('alert.invite_by_csv_success', 'Everybody in the file is invited.')),
  )
  const [cancelEmailInvite] = useChange((userEmail: string) => cancelInvite({ variables: { groupId, userEmail } }).then(refresh), {
    perRow: true,
    question: (userEmail) => text('confirm_cancel_invite', 'Cancel the invitation to {{userEmail}}?', { userEmail }),
  })

  const uploadInvitations = () => openPicker({ accept: 'text/csv', onUploadDone: ({ filesUploaded: [file] }) => inviteByFile(file.url) })
  return { inviteByEmail, uploadInvitations, cancelEmailInvite }
}
