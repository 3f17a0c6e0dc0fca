import { removeCommentFromCache } from 'qv-core/client/cacheUpdates'
import { useCurrentUser } from 'qv-core/client/currentUser'
import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { useDeleteCommentMutation } from 'qv-core/graphql/comment/generated/mutations'
import { Collection, PolicyType, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { useReportViolationMutation } from 'qv-core/graphql/violation/generated/mutations'
import { useContext } from 'react'
import { useTranslation } from 'react-i18next'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useAction } from '../generic/useAction'
import { useProfileHeaderActions } from '../social/useProfileHeaderActions'
import { DeleteCommentConfirm } from './DeleteCommentConfirm'

const THANKS_DURATION = 5000

/** The menu of a comment: delete, report, or connect with its author. */
export function useCommentMenu({ _id, parentId, creator, loggedInUserCanEdit }: CommentFragment, cardUrl: string): MenuItem[] {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal({ mobile: ModalType.Center })
  const { showToast } = useContext(ToastContext)
  const [reportViolation] = useReportViolationMutation()
  const [deleteComment] = useDeleteCommentMutation({
    update(cache, { data }) {
      if (data?.deleteComment) removeCommentFromCache(cache, data.deleteComment, { cardUrl })
    },
  })

  const [remove] = useAction(() => deleteComment({ variables: { _id } }))
  function confirmDelete() {
    const dialog = newModal(
      ({ close }) => <DeleteCommentConfirm isReply={Boolean(parentId)} handleDelete={handleDelete} toggleModal={close} />,
      {
        hideButton: true,
        className: 'confirmation-modal',
      },
    )
    function handleDelete() {
      dialog.close()
      remove()
    }
  }
  const [report] = useAction(async () => {
    const input = { subjectId: _id, subjectType: Collection.Comment, violation: PolicyType.QuorvanePolicy }
    await reportViolation({ variables: { input } })
    showToast(t('common:global.alerts.flagged_content_thank_you', "Thank you. We'll look into it."), null, THANKS_DURATION)
  })

  const { getConnectActionText, handleConnectClick } = useProfileHeaderActions({ _id: creator?._id ?? '' })
  const isConnected = creator?.socialActionsAllowed?.includes(SocialAction.Disconnect)
  const connectText = creator && !isConnected && getConnectActionText(creator)

  if (!currentUser) return []
  return [
    ...(connectText ? [{ id: 1, title: connectText, iconKey: 'Follow', onClick: () => handleConnectClick(creator) }] : []),
    loggedInUserCanEdit
      ? { id: 2, title: t('common:global.verbs.delete', 'Delete'), iconKey: 'Delete', onClick: confirmDelete }
      : { id: 3, title: 'Report', onClick: report },
  ]
}
