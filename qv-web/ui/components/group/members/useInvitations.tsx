import { useBulkInviteUsersByEmailMutation, useCancelEmailInviteToGroupMutation } from 'qv-core/graphql/user/generated/mutations'
import { use } from 'react'
import { CENTERED } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useFilePicker } from '../../../dsc/upload/useFilePicker'
import { useAction } from '../../generic/useAction'
import { useGroupText } from '../groupText'
import { InvitationReport, type Invited } from './InvitationReport'

/** Invites people by email and cancels invitations. Calls `refresh` after each change. */
export function useInvitations(groupId: string, refresh: () => void) {
  const text = useGroupText(undefined)
  const openPicker = useFilePicker()
  const { showToast } = use(ToastContext)
  const { newModal } = useModal(CENTERED)
  const [inviteUsers] = useBulkInviteUsersByEmailMutation()
  const [cancelInvite] = useCancelEmailInviteToGroupMutation()

  const invite = async (people: { emailAndNames?: { email: string }[]; csvFileUrl?: string }) => {
    const { data } = await inviteUsers({ variables: { input: { groupId, host: window.location.host, ...people } } })
    refresh()
    return data?.bulkInviteUsersByEmail as Invited
  }
  const showReport = (invited: Invited) =>
    newModal(<InvitationReport {...invited} />, { className: 'confirmation-modal', sectionClassName: 'confirmation-modal-section' })
  const [inviteByEmail] = useAction(
    async (emails: readonly string[]) => {
      const invited = await invite({ emailAndNames: emails.map((email) => ({ email })) })
      if (invited.removed.length > 0) showReport(invited)
      else showToast('Email invites sent successfully!', null, 6000)
    },
    {
      confirm: ({ length }) =>
        text('confirm_invite_people', 'Invite {{peopleCount}} people by email?', {
          peopleCount: length,
          count: length,
          defaultValue_one: 'Invite this person by email?',
        }),
      confirmLabel: text('invite', 'Invite'),
    },
  )
  const [inviteByFile] = useAction(async (csvFileUrl: string) => showReport(await invite({ csvFileUrl })))
  const [cancelEmailInvite] = useAction((userEmail: string) => cancelInvite({ variables: { groupId, userEmail } }).then(() => refresh()), {
    confirm: (userEmail) => text('confirm_cancel_invite', 'Cancel the invitation to {{userEmail}}?', { userEmail }),
    confirmLabel: text('cancel_invite', 'Cancel invitation'),
    cancelLabel: text('keep_invite', 'Keep it'),
  })

  const uploadInvitations = () =>
    openPicker({ accept: ['.csv', 'text/csv', 'text/plain'], onUploadDone: ({ filesUploaded: [file] }) => inviteByFile(file.url) })
  return { inviteByEmail, uploadInvitations, cancelEmailInvite }
}
