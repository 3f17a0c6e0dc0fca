import type { TFunction } from 'i18next'
import { MembershipAction, Role } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from '../../dsc/menu/menuItem'
import type { ContentCard } from '../card/contentCard'

/** Only some lists load what the viewer may do with a card. */
export type ListedCard = ContentCard & { cardActionsAllowed?: readonly MembershipAction[] | null }

interface FollowStep {
  action: MembershipAction
  title(t: TFunction): string
  unFollow: boolean
  /** The action that the menu offers instead once this one is done. */
  next: MembershipAction
}

const FOLLOW_STEPS: FollowStep[] = [
  {
    action: MembershipAction.Follow,
    title: (t) => t('common:global.verbs.follow', 'Follow'),
    unFollow: false,
    next: MembershipAction.Unfollow,
  },
  {
    action: MembershipAction.Subscribe,
    title: (t) => t('common:global.verbs.subscribe', 'Subscribe'),
    unFollow: false,
    next: MembershipAction.Unsubscribe,
  },
  {
    action: MembershipAction.Unfollow,
    title: (t) => t('common:global.verbs.unfollow', 'Unfollow'),
    unFollow: true,
    next: MembershipAction.Follow,
  },
  {
    action: MembershipAction.Unsubscribe,
    title: (t) => t('common:global.verbs.unsubscribe', 'Unsubscribe'),
    unFollow: true,
    next: MembershipAction.Subscribe,
  },
]

const UNFOLLOW_ACTIONS: readonly MembershipAction[] = [
  MembershipAction.Unfollow,
  MembershipAction.Unsubscribe,
  MembershipAction.ExitMembership,
]

export const isCardFollowed = ({ cardActionsAllowed }: Pick<ListedCard, 'cardActionsAllowed'>) =>
  cardActionsAllowed?.some((action) => UNFOLLOW_ACTIONS.includes(action)) ?? false

export interface CardRowOperations {
  /** `allowedAfterwards` is for the optimistic update. */
  follow(unFollow: boolean, allowedAfterwards: MembershipAction[]): void
  requestAccess(role: Role): void
}

/** What the viewer can do with a card in a list. */
export function getCardRowMenu(
  card: Pick<ListedCard, 'cardActionsAllowed' | 'shortCode'>,
  link: string | undefined,
  { follow, requestAccess }: CardRowOperations,
  t: TFunction,
): MenuItem[] {
  const allowed = card.cardActionsAllowed ?? []
  const isAllowed = (action: MembershipAction) => allowed.includes(action)
  const items: MenuItem[] = []

  if (link)
    items.push({
      id: 'goto-profile',
      title: t('common:imports.qvWeb.ui.components.community.view_page', 'View page'),
      iconKey: 'View Page',
      to: link,
    })

  const step = FOLLOW_STEPS.find(({ action }) => isAllowed(action))
  if (step) {
    const { action, title, unFollow, next } = step
    const replaced = FOLLOW_STEPS.filter((other) => other.unFollow === unFollow).map((other) => other.action)
    const afterwards = [...allowed.filter((each) => !replaced.includes(each)), next]
    items.push({ id: action, title: title(t), iconKey: unFollow ? 'Unfollow' : 'Follow', onClick: () => follow(unFollow, afterwards) })
  }

  if (isAllowed(MembershipAction.OpenJoin) && card.shortCode)
    items.push({ id: 'openJoin', title: 'Join Group', iconKey: 'Join Group', to: `/add-group/${card.shortCode}` })
  if (isAllowed(MembershipAction.CancelJoinRequest))
    return [...items, { id: 'cancelJoinRequest', title: 'Join Request Pending', iconKey: 'x', onClick: () => undefined }]
  if (isAllowed(MembershipAction.MemberJoin))
    items.push({ id: 'memberJoin', title: 'Request Membership', iconKey: 'Join Group', onClick: () => requestAccess(Role.View) })
  if (isAllowed(MembershipAction.AdminJoin))
    items.push({ id: 'adminJoin', title: 'Request Admin Role', iconKey: 'Request Admin Role', onClick: () => requestAccess(Role.Admin) })
  return items
}
