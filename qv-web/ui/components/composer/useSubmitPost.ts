import type { ApolloCache } from '@apollo/client'
import { Collection, type DistinctChannelDestinationInput } from 'qv-core/graphql/generated/schemaTypes'
import { use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import type { ContentCard } from '../card/contentCard'
import { useErrorToast } from '../generic/useErrorToast'
import { GROW_GROUP_WORKFLOW_ID } from '../group/groupChecklist'
import { useGroupWorkflow } from '../group/useGroupWorkflow'
import { buildCardInput, type WrittenPost } from './cardInput'
import type { PostChapter } from './postChapter'
import { useSimpleNewPost } from './useSimpleNewPost'

export interface PostDestination {
  chapter?: PostChapter | null
  /** URL of the feed that the post is added to, if the chapter was loaded without it. */
  feedUrl?: string | null
  /** Used instead of a chapter: the channel in which a group collects its cards of one type. */
  distinctChannelDestination?: DistinctChannelDestinationInput
  /** Shows a confirmation with a link to the post. Posts without a chapter always show one, which names the channel. */
  showConfirmation?: boolean
  /** The group whose checklist marks this chapter as done after a post. */
  checklistGroupId?: string
  /** Adds the new card to further cached lists. */
  updateCache?(cache: ApolloCache, card: ContentCard): void
  onPromptSubmitted?(): void
  closeModal(): void
}

const TOAST_DURATION = 19_000

/** Sends a post and then closes the composer. Ignores further calls while sending. */
export function useSubmitPost(destination: PostDestination) {
  const { chapter, feedUrl, distinctChannelDestination, showConfirmation, checklistGroupId, updateCache, onPromptSubmitted, closeModal } =
    destination
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const showError = useErrorToast()
  const { updateWorkFlowState } = useGroupWorkflow(checklistGroupId, Collection.Group, GROW_GROUP_WORKFLOW_ID)
  const url = feedUrl ?? chapter?.url
  const hasDestination = Boolean(url || distinctChannelDestination)
  const createCard = useSimpleNewPost({ url, distinctChannelDestination, chapter, updateCache })
  const [isSending, setIsSending] = useState(false)

  /** If `continueWriting` is set, the composer stays open because there is more to post. */
  async function submitPost(post: WrittenPost, continueWriting?: () => void): Promise<ContentCard | undefined> {
    if (isSending || !hasDestination) return undefined
    setIsSending(true)
    try {
      const { data } = await createCard(buildCardInput(post, chapter))
      if (chapter) updateWorkFlowState(chapter._id, 'complete', true, 'CHAPTER')
      onPromptSubmitted?.()
      const channel = distinctChannelDestination && data?.attachedCard?.reference?.chapterSource?.title
      const confirmation = channel
        ? t('common:posted_in', 'Posted in the channel "{{channel}}".', { channel })
        : t('common:posted', 'Posted successfully.')
      if (showConfirmation || channel || continueWriting) showToast(confirmation, data?.attachedCard?.url, TOAST_DURATION)
      if (continueWriting) {
        continueWriting()
        setIsSending(false)
      } else closeModal()
      return data?.attachedCard ?? undefined
    } catch (error) {
      showError(error)
      setIsSending(false)
      return undefined
    }
  }
  return { isSending, hasDestination, submitPost }
}
