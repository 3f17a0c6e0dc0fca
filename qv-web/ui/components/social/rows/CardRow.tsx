import { useFollowCardMutation, useRequestAccessToCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { Role } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { CARD_EVENT } from '../../card/cardTypes'
import { formatEventDateTimeLabel } from '../../event/eventDates'
import { useChange } from '../../generic/useChange'
import { useFailureToast } from '../../generic/useFailureToast'
import { usePlainText } from '../../search/usePlainText'
import type { RowOf } from '../CommunityListItem'
import { CommunityRow } from '../CommunityRow'
import { type CardRowOperations, getCardRowMenu, isCardFollowed, type ListedCard } from '../cardRowMenu'
import { useQuickLinkItem } from '../useQuickLinkItem'

const SHORT = 30

export function CardRow({ source, ...row }: RowOf<ListedCard>) {
  const { t } = useTranslation()
  const operations = useCardRowOperations(source)
  const getQuickLinkItem = useQuickLinkItem()
  const toPlainText = usePlainText()
  const { title, media, type, body, description, eventOverviewDetails } = source
  const link = source.reference?.href ?? undefined
  const menu = getCardRowMenu(source, link, operations, t)
  const place = eventOverviewDetails?.eventLocationSettings?.venue?.location?.formatted_address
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
          {place && <p>{place}</p>}
        </>
      ) : (
        <p dir="auto">{toPlainText(body) || toPlainText(description).slice(0, SHORT)}</p>
      )}
    </CommunityRow>
  )
}

function useCardRowOperations({ _id, url }: ListedCard): CardRowOperations {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.community' })
  const sayFailure = useFailureToast()
  const [followCard] = useFollowCardMutation()
  const [requestAccess] = useRequestAccessToCardMutation()
  const [request] = useChange((role: Role, message: string) => requestAccess({ variables: { cardUrl: url ?? '', role, message } }))
  return {
    follow(unFollow, cardActionsAllowed) {
      const card = { __typename: 'ContentCard' as const, _id, cardActionsAllowed }
      followCard({ variables: { url: url ?? '', unFollow }, optimisticResponse: { followCard: card } }).catch(sayFailure)
    },
    requestAccess(role) {
      const message = window.prompt(
        role === Role.Admin
          ? t('admin_request_message_prompt', 'Why would you like to be an administrator?')
          : t('request_message_prompt', 'Why would you like to join?'),
      )
      if (message !== null) request(role, message)
    },
  }
}
