import { useCurrentUser } from 'qv-core/client/currentUser'
import { createCtx } from 'qv-core/utilities/createCtx'
import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { use, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useIsUploading } from '../../dsc/overlay/useCloseGuard'
import { useConfirmation } from '../../dsc/overlay/useConfirmation'
import { useModal } from '../../dsc/overlay/useModal'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { getCardKind } from '../card/cardKinds'
import {
  CARD_BLOG,
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_DOCUMENT,
  CARD_IMAGE,
  CARD_IMAGE_SQUARE,
  CARD_LINK,
  CARD_STORY,
  CARD_VIDEO,
} from '../card/cardTypes'
import type { DraftStore } from '../editing/FormDraft'
import { formDraftStorage, useOpenDraft } from '../editing/storedFormDraft'
import { useHasSurveyResults } from '../quest/useHasSurveyResults'
import { type AttachedContent, type FormContent, isPictures, isReplacedInText, type LinkContent } from './attached/attachedContent'
import { AttachKind } from './attached/attachKinds'
import { type UploadKind, useAttachmentUpload } from './attached/useAttachmentUpload'
import { useLinkPreview } from './attached/useLinkPreview'
import CreatePostForm from './CreatePostForm'
import { buildCardInput, type PostSettings, showsText } from './cardInput'
import type { CreateForm, FormCard } from './forms/newPostFormProps'
import { type PostDraft, postDraftKey, postDraftStorage, withFormPart, withoutForm } from './postDraft'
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

const withoutReplacedLink = (post: NewPostState): NewPostState =>
  isReplacedInText(post.attachedContent, post.body) ? { ...post, attachedContent: undefined } : post

const hasContent = ({ title, body, attachedContent, linkField }: PostDraft) =>
  Boolean(title?.trim() || body.trim() || attachedContent || linkField?.text.trim())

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
  const [draft] = useState(() => postDraftStorage(currentUser?._id, draftKey))
  const [written, setState] = useState<NewPostState>(() => ({ body: '', settings: {}, panel: singleType, ...draft.read() }))
  const state = useMemo(() => withoutReplacedLink(written), [written])
  const { title, body, settings, attachedContent, linkField, panel, forms = {} } = state
  const change = (changes: Partial<NewPostState>) => setState((current) => ({ ...current, ...changes }))

  /** Discards the draft and closes the composer. */
  function discard() {
    draft.clear()
    destination.closeModal()
  }

  const attach = (next: (content: AttachedContent | undefined) => AttachedContent | undefined) =>
    setState((current) => ({ ...current, attachedContent: next(current.attachedContent), linkField: undefined }))
  const { chooseFiles, addFiles, uploading } = useAttachmentUpload(attach)

  // Don't attach a link from the text if the user has opened the URL field or attached something else while its metadata was loading.
  const attachFound = (content: LinkContent) =>
    setState((current) =>
      withoutReplacedLink(current).attachedContent || current.linkField
        ? current
        : { ...current, attachedContent: { ...content, isInText: true } },
    )
  const attachPasted = (content: AttachedContent) =>
    setState((current) => (current.linkField ? { ...current, attachedContent: content, linkField: undefined } : current))
  const link = useLinkPreview({ text: attachedContent || linkField || panel ? undefined : body, types, attach: attachFound })

  const ask = useConfirmation()
  const isInText = attachedContent !== undefined && 'isInText' in attachedContent && attachedContent.isInText === true

  /** Opens the form, link field or file dialog of a type. Asks first if it would replace the attachment. */
  function chooseType(type: string) {
    const isMorePictures = isPictures(attachedContent) && attachedContent.type === ATTACH_KIND_BY_CARD_TYPE[type]
    const isAttached = type in ATTACH_KIND_BY_CARD_TYPE || LINK_TYPES.includes(type) || getCreateForm(type).Preview !== undefined
    if (!isAttached || !attachedContent || isInText || isMorePictures) return openType(type)
    ask(t('replace_attachment', 'A post can only have one attachment. Replace it?'), () => openType(type), undefined, {
      confirm: t('replace', 'Replace'),
      isDestructive: true,
    })
  }

  function openType(type: string) {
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
    const isAllowed = types.includes(CARD_IMAGE) && files.every(({ type }) => ACCEPTED_IMAGE_TYPES.includes(type))
    if (isAllowed && (kind === AttachKind.ATTACH_IMAGE || kind === AttachKind.ATTACH_STORY_CARD)) addFiles(kind, files)
    else showToast(t('no_picture', "You can't add a picture to this post."), null, 4000)
  }

  /** Some cards don't use everything that was written. Returns a function that keeps the composer open with the rest, if there is any. */
  function keepRest(rest: PostDraft) {
    // The draft of an article's form only contains the cover, as its text is that of the post. A cover alone isn't worth another post.
    const form = Object.keys(rest.forms ?? {}).find((type) => type !== CARD_BLOG)
    if (!hasContent(rest) && !form) return undefined
    return () => setState({ ...rest, panel: hasContent(rest) ? undefined : form })
  }

  /** The composer stays open behind the form. */
  function openFullScreenForm(type: string) {
    const continueWriting = keepRest(state)
    const finish = () => {
      destination.onPromptSubmitted?.()
      if (continueWriting) continueWriting()
      else discard()
    }
    // Without a confirmation, the composer with the remaining text would look as if nothing had been posted.
    const showConfirmation = destination.showConfirmation || continueWriting !== undefined
    newModal(
      ({ close }) => (
        <CreatePostForm {...destination} {...{ type, settings, showConfirmation }} onPromptSubmitted={finish} closeModalHandler={close} />
      ),
      { className: 'center-fixed-header-footer', hideButton: true },
    )
  }
  const openDraftForm = useEffectEvent((type: string) => {
    openType(type)
    if (getCreateForm(type).isFullScreen) return
    // Convert a draft of an earlier release. It was stored separately from the post, and an article had a text of its own.
    const storage = formDraftStorage(currentUser?._id, draftKey)
    const parts = storage.read()?.parts ?? {}
    const { title, body = '' } = (parts.card?.state ?? {}) as Partial<PostDraft>
    const texts = [state.body, body].filter(Boolean).join('\n\n')
    change(type === CARD_BLOG ? { title: title ?? state.title, body: texts } : { forms: { ...forms, [type]: parts } })
    storage.save(undefined)
  })
  useEffect(() => {
    if (draftForm) openDraftForm(draftForm)
  }, [draftForm])

  const latestForms = useRef(forms)
  latestForms.current = forms
  const createFormStore = (type: string): DraftStore => ({
    find: (name) => latestForms.current[type]?.[name],
    save: (name, part) =>
      setState((current) => {
        const changed = withFormPart(current.forms ?? {}, type, name, part)
        return changed === current.forms ? current : { ...current, forms: changed }
      }),
  })

  const { isSending, hasDestination, submitPost } = useSubmitPost({ ...destination, closeModal: discard })
  const isUploading = useIsUploading()
  const isBusy = isUploading || link.isFetching
  /** The chapter doesn't allow posts of text only, and nothing is attached yet. */
  const lacksAttachment = !attachedContent && !allowsTextOnly(chapter?.library_settings?.postTypes)
  const isComplete = hasContent(state) && !lacksAttachment && !linkField?.text.trim()
  const canPost = hasDestination && isComplete && body.length <= MAX_POST_LENGTH && !isBusy && !isSending

  const isStarted = hasContent(state) || Object.keys(forms).length > 0
  // Save chosen settings even without any text: a form that is restored after a reload needs them, for example to post anonymously.
  const isSaved = isStarted || Object.keys(settings).length > 0
  useEffect(
    () => draft.save(isSaved ? { ...state, panel: panel && getCreateForm(panel).Form && panel } : undefined),
    [draft, isSaved, state, panel],
  )
  // Settings on their own aren't a draft, and are discarded when the composer closes.
  useEffect(() => (isStarted ? undefined : () => draft.save(undefined)), [draft, isStarted])

  return {
    state,
    change,
    changeText: (text: { title?: string | null; body?: string | null }) =>
      setState((current) => ({ ...current, title: text.title ?? current.title, body: text.body ?? current.body })),
    attach,
    attachPasted,
    addPictures,
    createFormStore,
    chapter,
    types,
    chooseType,
    isBusy,
    isSending,
    isStarted,
    canPost,
    uploading,
    lacksAttachment,
    isInOwnFeed: chapter?._id === currentUser?.personalUserfeed?._id,
    singleType,
    changeSettings: (changes: PostSettings) => change({ settings: { ...state.settings, ...changes } }),
    hasLinkFailed: link.hasFailed,
    discard,
    deleteDraft: draft.clear,
    submitPost() {
      if (!canPost) return undefined
      const { type } = buildCardInput(state)
      if (showsText(type)) return submitPost(state, keepRest({ body: '', settings, forms }))
      // The attached card only uses the title if it has a form that asks for one. Otherwise, keep the title for the next post.
      const unusedTitle = getCreateForm(type ?? '').Form ? undefined : title
      return submitPost({ ...state, title: unusedTitle ? undefined : title }, keepRest({ title: unusedTitle, body, settings, forms }))
    },
    /** Posts a card that was filled in with its own form, or attaches it to the post. */
    async submitForm(type: string, card: FormCard) {
      const content: FormContent = { type: AttachKind.ATTACH_FORM, data: { type, ...card } }
      const otherForms = withoutForm(forms, type)
      if (getCreateForm(type).Preview) {
        const { title, ...data } = content.data
        change({ title: title ?? state.title, attachedContent: { ...content, data }, panel: undefined, forms: otherForms })
        return undefined
      }
      const isTextSent = card.body === body
      const rest = {
        ...state,
        title: card.title === title ? undefined : title,
        body: isTextSent ? '' : body,
        attachedContent: isTextSent && isInText ? undefined : attachedContent,
        forms: otherForms,
      }
      return submitPost({ body: '', settings, attachedContent: content }, keepRest(rest))
    },
  }
}

export const [useNewPost, NewPostProvider] = createCtx<ReturnType<typeof useNewPostValue>>()
