import { useFollowCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useTranslation } from 'react-i18next'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { CARD_EVENT } from '../../card/cardTypes'
import { formatEventDateTimeLabel } from '../../event/eventDates'
import { useErrorToast } from '../../generic/useErrorToast'
import { usePlainText } from '../../search/usePlainText'
import type { RowOf } from '../CommunityListItem'
import { CommunityRow } from '../CommunityRow'
import { type CardRowOperations, getCardRowMenu, isCardFollowed, type ListedCard } from '../cardRowMenu'
import { useAccessRequest } from '../useAccessRequest'
import { useQuickLinkItem } from '../useQuickLinkItem'

const MAX_TITLE_LENGTH = 30

export function CardRow({ source, ...row }: RowOf<ListedCard>) {
  const { t } = useTranslation()
  const operations = useCardRowOperations(source)
  const getQuickLinkItem = useQuickLinkItem()
  const toPlainText = usePlainText()
  const { title, media, type, body, description, eventOverviewDetails } = source
  const link = source.reference?.href ?? undefined
  const menu = getCardRowMenu(source, link, operations, t)
  const address = eventOverviewDetails?.eventLocationSettings?.venue?.location?.formatted_address
  return (
    <CommunityRow
      {...row}
      name={title}
      picture={media?.thumb || getDefaultThumbImage(title)}
      to={link}
      isFollowed={isCardFollowed(source)}
      menu={menu.length > 0 ? [...menu, ...getQuickLinkItem(source)] : []}
    >
      {type === CARD_EVENT ? (
        <>
          <p>{formatEventDateTimeLabel(eventOverviewDetails)}</p>
          {address && <p>{address}</p>}
        </>
      ) : (
        <p dir="auto">{toPlainText(body) || toPlainText(description).slice(0, MAX_TITLE_LENGTH)}</p>
      )}
    </CommunityRow>
  )
}

function useCardRowOperations({ _id, url }: ListedCard): CardRowOperations {
  const showError = useErrorToast()
  const [followCard] = useFollowCardMutation()
  return {
    requestAccess: useAccessRequest({ url }),
    follow(unFollow, cardActionsAllowed) {
      const card = { __typename: 'ContentCard' as const, _id, cardActionsAllowed }
      followCard({ variables: { url: url ?? '', unFollow }, optimisticResponse: { followCard: card } }).catch(showError)
    },
  }
}
