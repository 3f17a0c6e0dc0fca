import { useArchiveCardMutation, useBookmarkCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { openBrowser } from 'qv-core/services/phoneShell'
import { type ComponentType, use } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { CENTERED, FULL_SCREEN, type ModalOptions, type ResponsiveModalType } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { SIDEBAR_POSTING } from '../../../dsc/sidebar/sidebarTypes'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { GroupPaymentsPanel } from '../../commerce/screens'
import { FormDraft } from '../../editing/FormDraft'
import { useReopenedForm } from '../../editing/storedFormDraft'
import { useAction } from '../../generic/useAction'
import { isEventGroup } from '../../group/group'
import { NotifyPanel } from '../../notification/screens'
import { OptimizeCard } from '../../optimizer/screens'
import { EditPledgeForm } from '../../pledge/screens'
import { MoveItemForm } from '../../shelf/screens'
import { useDrawer } from '../../sidebar/useDrawer'
import { CARD_GROUP, CARD_MOBILIZATION, CARD_PLEDGE, CARD_VOLUNTEER } from '../cardTypes'
import { type ContentCard, getAliasedGroup } from '../contentCard'
import { getDownloadUrl } from '../fileUrls'
import { type CardScreenProps, CardTagsForm, SuggestContentEdit, UpdateCardContainer } from '../screens'
import { type CardActions, getTicketGroup } from './cardMenu'
import { DeleteCardConfirm } from './DeleteCardConfirm'
import { ReportCardForm } from './ReportCardForm'

/** The screen has its own close button. */
const CLOSES_ITSELF = { hideButton: true }

/** Implements the actions of a card's menu. */
export function useCardActions(card: ContentCard, context: Pick<CardScreenProps, 'activeQuery' | 'chapterSettings'>): CardActions {
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const { newModal, closeModal } = useModal()
  const { openDrawer } = useDrawer()
  const navigate = useNavigate()
  const [archiveCard] = useArchiveCardMutation()
  const [bookmarkCard] = useBookmarkCardMutation()

  const cardUrl = card.url ?? ''
  const [archive] = useAction(async (unarchive?: true) => {
    await archiveCard({ variables: { cardUrl, unarchive } })
    if (!unarchive) showToast(t('common:archived_post', 'Archived. You can restore it from its own page.'), cardUrl, 8000)
  })
  const [bookmark] = useAction((remove?: true) => bookmarkCard({ variables: { cardUrl, remove } }))
  const open = (Screen: ComponentType<CardScreenProps>, types?: ResponsiveModalType, options?: ModalOptions) => () =>
    newModal(({ close }) => <Screen {...context} card={card} close={close} />, options, types)

  function edit() {
    const group = getAliasedGroup(card)
    if (card.type === CARD_GROUP && group && !isEventGroup(group)) return navigate(`/g/${group._id}/settings`)
    const effort = card.mobilizationSettings?.efforts?.[0]?.card
    if (card.type !== CARD_MOBILIZATION && card.type !== CARD_VOLUNTEER) return open(UpdateCardContainer, FULL_SCREEN, { widen: true })()
    if (effort?.type === CARD_PLEDGE) return open(EditPledgeForm)()
    openDrawer(SIDEBAR_POSTING, { postingCard: effort, mobilizationCard: card, initialView: 'edit' })
  }

  const openForm = (type: string, Form: ComponentType<CardScreenProps>, types?: ResponsiveModalType, options?: ModalOptions) => () =>
    newModal(
      ({ close }) => (
        <FormDraft type={type} draftKey={card._id}>
          <Form card={card} close={close} />
        </FormDraft>
      ),
      options,
      types,
    )
  const suggestEdit = openForm('suggestion', SuggestContentEdit, undefined, CLOSES_ITSELF)
  const report = openForm('report', ReportCardForm, CENTERED)
  useReopenedForm(card._id, { edit, suggestion: suggestEdit, report })

  function notifyMembers() {
    const groupId = card.reference?.groupSource?._id
    newModal(<NotifyPanel groupId={groupId} cardId={card._id} collectionType="CONTENT_CARD" />, undefined, CENTERED)
  }

  return {
    edit,
    notifyMembers,
    optimize: open(OptimizeCard),
    move: open(MoveItemForm, undefined, { className: 'no-bottom-padding' }),
    editTags: open(CardTagsForm, undefined, CLOSES_ITSELF),
    suggestEdit,
    delete: open(DeleteCardConfirm, CENTERED),
    report,
    editTickets: () => newModal(<GroupPaymentsPanel groupId={getTicketGroup(card)?._id ?? ''} />),
    archive: () => archive(),
    unarchive: () => archive(true),
    bookmark: () => bookmark(),
    removeBookmark: () => bookmark(true),
    viewPost: closeModal,
    download() {
      const url = getDownloadUrl(card.media?.thumb)
      if (url) openBrowser({ url, windowName: '_system' })
    },
  }
}
