import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { getShareUrl } from 'qv-core/config/brandedConfig'
import { useApplyToPostingMutation, useBookmarkCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { SingleCardByURL } from 'qv-core/graphql/card/generated/queries'
import type { CustomFieldValueInput } from 'qv-core/graphql/generated/schemaTypes'
import { use } from 'react'
import { SIDEBAR_APPLICANT, SIDEBAR_APPLICANTS, SIDEBAR_FORM, SIDEBAR_POSTING } from '../../dsc/sidebar/sidebarTypes'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import type { ContentCard } from '../card/contentCard'
import { useReopenedForm } from '../editing/storedFormDraft'
import { useAction } from '../generic/useAction'
import { useShareHelper } from '../generic/useShareHelper'
import { useDrawer } from '../sidebar/useDrawer'
import { getLabels, getPostingFieldValue, type Posting } from './posting'
import type { PostingOptions } from './screens'

/** The actions for a posting. Sharing and bookmarking apply to the post that announces it. */
export function usePostingActions(posting: Posting, mobilizationCard: ContentCard) {
  const { currentUser } = useCurrentUser()
  const { openDrawer } = useDrawer()
  const { showToast } = use(ToastContext)
  const { handleShareLink } = useShareHelper()
  const client = useApolloClient()
  const [applyToPosting] = useApplyToPostingMutation()
  const [bookmarkCard] = useBookmarkCardMutation()
  const [bookmark] = useAction(() =>
    bookmarkCard({ variables: { cardUrl: mobilizationCard.url ?? '', remove: mobilizationCard.isBookmarked || undefined } }),
  )
  const { postingSettings, title, url } = posting
  const labels = getLabels(postingSettings?.type)
  const find = (id: string) => getPostingFieldValue(postingSettings?.postingData?.values, id)

  async function send(values: CustomFieldValueInput[]) {
    const data = { parentUrl: '', manager: 'posting', values } as const
    try {
      await applyToPosting({ variables: { input: { url, mobilizeUrl: mobilizationCard.url, data } } })
    } catch (error) {
      // The last position may just have been filled, so refetch the posting.
      client.query({ query: SingleCardByURL, variables: { url: url ?? '' }, fetchPolicy: 'network-only' }).catch(() => undefined)
      throw error
    }
    showToast('Your application has been sent.', null, 6000)
  }

  const apply = () =>
    openDrawer(SIDEBAR_FORM, {
      form: 'applyPosting',
      sliderTitle: labels.application,
      postingType: postingSettings?.type ?? undefined,
      formSpecUrl: postingSettings?.specification?.url,
      posting: { _id: posting._id, title, company: find('employerName'), companyWebsite: find('employerWebsite') },
      onSubmit: send,
    })
  const open = (initialView: PostingOptions['initialView'], tab?: PostingOptions['tab']) =>
    openDrawer(SIDEBAR_POSTING, { postingCard: posting, mobilizationCard, initialView, tab })
  useReopenedForm(posting._id, { application: apply, tasks: () => open('tasks') })

  return {
    apply,
    bookmark: () => bookmark(),
    share: () => handleShareLink(getShareUrl(`/c/${mobilizationCard.url}`), '', '', 'Link copied to clipboard.'),
    openOwnApplication: () =>
      currentUser && openDrawer(SIDEBAR_APPLICANT, { postingCardUrl: url ?? '', jobTitle: title, sliderTitle: labels.applicant }),
    openApplicants: () => openDrawer(SIDEBAR_APPLICANTS, { postingCardUrl: url ?? '', jobTitle: title, sliderTitle: labels.applicants }),
    openDetails: (tab: 'tasks' | 'details') => open('details', tab),
  }
}
