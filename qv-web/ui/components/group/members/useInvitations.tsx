import { useBulkInviteUsersByEmailMutation, useCancelEmailInviteToGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { use } from 'react'
import { useConfirmation } from '../../../dsc/overlay/useConfirmation'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFilePicker } from '../../../dsc/upload/useFilePicker'
import { useFailureToast } from '../../generic/useFailureToast'
import { useGroupText } from '../groupText'

/** Invites people by their addresses, and takes that back. `refresh` is called after each change. */
export function useInvitations(groupId: string, refresh: () => void) {
  const text = useGroupText(undefined)
  const ask = useConfirmation()
  const openPicker = useFilePicker()
  const sayFailure = useFailureToast()
  const { showToast } = use(ToastContext)
  const [inviteUsers] = useBulkInviteUsersByEmailMutation()
  const [cancelInvite] = useCancelEmailInviteToGroupMutation()

  async function invite(people: { emailAndNames?: { email: string }[]; csvFileUrl?: string }, success: string) {
    try {
      await inviteUsers({ variables: { input: { groupId, host: window.location.host, ...people } } })
      showToast(success, null, 6000)
      refresh()
    } catch (error) {
      sayFailure(error)
    }
  }

  return {
    inviteByEmail: (emails: readonly string[]) =>
      ask(text('confirm_invite_people', 'Invite people by email: {{peopleCount}}?', { peopleCount: emails.length }), () =>
        invite({ emailAndNames: emails.map((email) => ({ email })) }, 'Email invites sent successfully!'),
      ),
    uploadInvitations: () =>
      openPicker({
        accept: 'text/csv',
        onUploadDone: ({ filesUploaded: [file] }) =>
          invite({ csvFileUrl: file.url }, text('alert.invite_by_csv_success', 'Everybody in the file is invited.')),
      }),
    cancelEmailInvite: (userEmail: string) =>
      ask(text('confirm_cancel_invite', 'Cancel the invitation to {{userEmail}}?', { userEmail }), () =>
        cancelInvite({ variables: { groupId, userEmail } }).then(refresh, sayFailure),
      ),
  }
}
