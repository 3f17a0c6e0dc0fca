import { useCurrentUser } from 'qv-core/client/currentUser'
import { createCtx } from 'qv-core/utilities/createCtx'
import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { use, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useIsUploading } from '../../dsc/overlay/useCloseGuard'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { getCardKind } from '../card/cardKinds'
import {
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_DOCUMENT,
  CARD_IMAGE,
  CARD_IMAGE_SQUARE,
  CARD_LINK,
  CARD_STORY,
  CARD_VIDEO,
} from '../card/cardTypes'
import { useOpenDraft } from '../editing/storedFormDraft'
import { useHasSurveyResults } from '../quest/useHasSurveyResults'
import type { AttachedContent, FormContent } from './attached/attachedContent'
import { AttachKind } from './attached/attachKinds'
import { type UploadKind, useAttachmentUpload } from './attached/useAttachmentUpload'
import { useLinkPreview } from './attached/useLinkPreview'
import CreatePostForm from './CreatePostForm'
import { buildCardInput, type PostSettings, showsText } from './cardInput'
import type { CreateForm, FormCard } from './forms/newPostFormProps'
import { type PostDraft, postDraftKey, postDraftStorage } from './postDraft'
import { allowsTextOnly, getPostTypes, getSingleFormType } from './postTypes'
import { type PostDestination, useSubmitPost } from './useSubmitPost'

export const MAX_POST_LENGTH = 2000

const ATTACH_KIND_BY_CARD_TYPE: Record<string, UploadKind> = {
  [CARD_IMAGE]: AttachKind.ATTACH_IMAGE,
  [CARD_IMAGE_SQUARE]: AttachKind.ATTACH_IMAGE_SQUARE,
  [CARD_STORY]: AttachKind.ATTACH_STORY_CARD,
  [CARD_DOCUMENT]: AttachKind.ATTACH_DOCUMENT,
}
const LINK_TYPES: readonly string[] = [CARD_LINK, CARD_VIDEO]

const getCreateForm = (type: string): CreateForm => getCardKind({ type }).createForm ?? {}

export const SETTINGS_PANEL = 'settings'
export const TYPES_PANEL = 'types'
export const OPTIMIZE_PANEL = 'optimize'

interface NewPostState extends PostDraft {
  /** The panel that replaces the fields: the settings, all types, or the form of a type. */
  panel?: string
}

export interface NewPostOptions extends PostDestination {
  /** The type of card whose form has a draft. The form is opened again immediately. */
  draftForm?: string
}

/** The state and actions of the post composer. */
export function useNewPostValue({ draftForm, ...destination }: NewPostOptions) {
  const { chapter } = destination
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal(FULL_SCREEN)
  const { showToast } = use(ToastContext)
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const [allowed] = useState(() => getPostTypes(currentUser, chapter?.library_settings?.postTypes))
  const hasResults = useHasSurveyResults(chapter?.reference?.groupSource?._id, allowed.includes(CARD_CUSTOM_FIELDS_SUMMARY))
  const types = hasResults ? allowed : allowed.filter((type) => type !== CARD_CUSTOM_FIELDS_SUMMARY)
  const singleType = getSingleFormType(chapter?.library_settings?.postTypes)
  const draftKey = postDraftKey(destination)
  useOpenDraft(draftKey)
  const [unsent] = useState(() => postDraftStorage(currentUser?._id, draftKey))
  const [state, setState] = useState<NewPostState>(() => ({ body: '', settings: {}, panel: singleType, ...unsent.read() }))
  const { title, body, settings, attachedContent, linkField } = state
  const change = (changes: Partial<NewPostState>) => setState((present) => ({ ...present, ...changes }))

  /** Discards the draft and closes the composer. */
  function leave() {
    unsent.clear()
    destination.closeModal()
  }

  const attach = (next: (content: AttachedContent | undefined) => AttachedContent | undefined) =>
    setState((present) => ({ ...present, attachedContent: next(present.attachedContent), linkField: undefined }))
  const { chooseFiles, addFiles, coming } = useAttachmentUpload(attach)

  // While a link's metadata is loading, the user may open or close the URL field or attach something else.
  const attachFound = (content: AttachedContent) =>
    setState((present) => (present.attachedContent || present.linkField ? present : { ...present, attachedContent: content }))
  const attachPasted = (content: AttachedContent) =>
    setState((present) => (present.linkField ? { ...present, attachedContent: content, linkField: undefined } : present))
  const link = useLinkPreview({ text: attachedContent || linkField ? undefined : body, types, attach: attachFound })

  function chooseType(type: string) {
    const { Form, Preview, isFullScreen } = getCreateForm(type)
    if (type in ATTACH_KIND_BY_CARD_TYPE) {
      change({ panel: undefined })
      chooseFiles(ATTACH_KIND_BY_CARD_TYPE[type])
    } else if (LINK_TYPES.includes(type)) {
      change({ panel: undefined, linkField: linkField?.type === type ? undefined : { type, text: '' } })
    } else if (Form && isFullScreen) {
      openFullScreenForm(type)
    } else if (Preview && !Form) {
      change({ panel: undefined, linkField: undefined, attachedContent: { type: AttachKind.ATTACH_FORM, data: { type } } })
    } else {
      change({ panel: type })
    }
  }

  /** Adds pasted or dropped pictures to attached ones. They never replace another type of attachment. */
  function addPictures(files: File[]) {
    const kind = attachedContent?.type ?? AttachKind.ATTACH_IMAGE
    const isWanted = types.includes(CARD_IMAGE) && files.every(({ type }) => ACCEPTED_IMAGE_TYPES.includes(type))
    if (isWanted && (kind === AttachKind.ATTACH_IMAGE || kind === AttachKind.ATTACH_STORY_CARD)) addFiles(kind, files)
    else showToast(t('no_picture', "You can't add a picture to this post."), null, 4000)
  }

  /** Keeps content that the new card couldn't include in the composer, for another post. */
  const keepRest = (rest: Pick<PostDraft, 'title' | 'body' | 'attachedContent'>) =>
    rest.title?.trim() || rest.body.trim() || rest.attachedContent ? () => setState({ settings, ...rest }) : undefined

  /** The composer stays open behind the form. */
  function openFullScreenForm(type: string) {
    const finish = () => {
      destination.onPromptSubmitted?.()
      const continueWriting = keepRest({ title, body, attachedContent }) ?? leave
      continueWriting()
    }
    newModal(
      ({ close }) => <CreatePostForm {...destination} {...{ type, settings }} onPromptSubmitted={finish} closeModalHandler={close} />,
      { className: 'center-fixed-header-footer', hideButton: true },
    )
  }
  const openBegunForm = useEffectEvent(() => draftForm && chooseType(draftForm))
  useEffect(() => void openBegunForm(), [])

  const { isSending, hasPlace, submitPost } = useSubmitPost({ ...destination, closeModal: leave })
  const isUploading = useIsUploading()
  const isBusy = isUploading || link.isFetching
  const isLinkOpen = Boolean(linkField?.text.trim())
  const isWritten = Boolean(title?.trim() || body.trim() || attachedContent)
  /** This chapter requires an attachment. */
  const lacksAttachment = !attachedContent && !allowsTextOnly(chapter?.library_settings?.postTypes)
  const canPost = hasPlace && isWritten && !lacksAttachment && body.length <= MAX_POST_LENGTH && !isBusy && !isLinkOpen && !isSending

  const isBegun = isWritten || isLinkOpen
  // Also save the settings, such as posting anonymously, for a form that is restored after a reload.
  const isKept = isBegun || Object.keys(settings).length > 0
  useEffect(
    () => unsent.save(isKept ? { title, body, settings, attachedContent, linkField } : undefined),
    [unsent, isKept, title, body, settings, attachedContent, linkField],
  )
  // Settings on their own aren't a draft, and are discarded when the composer closes.
  useEffect(() => (isBegun ? undefined : () => unsent.save(undefined)), [unsent, isBegun])

  return {
    state,
    change,
    attach,
    attachPasted,
    addPictures,
    draftKey,
    chapter,
    types,
    chooseType,
    isBusy,
    isSending,
    isBegun,
    canPost,
    coming,
    lacksAttachment,
    isInOwnFeed: chapter?._id === currentUser?.personalUserfeed?._id,
    singleType,
    changeSettings: (changes: PostSettings) => change({ settings: { ...state.settings, ...changes } }),
    hasLinkFailed: link.hasFailed,
    close: leave,
    forget: unsent.clear,
    submitPost: () => canPost && submitPost(state, showsText(buildCardInput(state).type) ? undefined : keepRest({ body })),
    /** Posts a card that was filled in with its own form, or attaches it to the post. */
    async submitForm(type: string, card: FormCard) {
      const content: FormContent = { type: AttachKind.ATTACH_FORM, data: { type, ...card } }
      const rest = { body: showsText(type) ? '' : body, attachedContent }
      if (!getCreateForm(type).Preview) return submitPost({ ...state, attachedContent: content }, keepRest(rest))
      const { title, ...data } = content.data
      change({ title: title ?? state.title, attachedContent: { ...content, data }, panel: undefined })
      return undefined
    },
  }
}

export const [useNewPost, NewPostProvider] = createCtx<ReturnType<typeof useNewPostValue>>()
