import type { TFunction } from 'i18next'
import { ConnectionAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from '../../dsc/menu/menuItem'
import type { SocialPerson } from './connectAction'

type Text = (t: TFunction) => string

const text =
  (key: string, english: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.community.${key}`, english)

interface ConnectionStep {
  action: ConnectionAction
  title: Text
  iconKey: string
  /** The action that the menu offers instead once this one is done. */
  next: SocialAction
}

const CONNECTION_STEPS: ConnectionStep[] = [
  {
    action: ConnectionAction.Disconnect,
    title: text('disconnect', 'Disconnect'),
    iconKey: 'x',
    next: SocialAction.RequestConnection,
  },
  {
    action: ConnectionAction.CancelRequestConnection,
    title: text('cancel_connection_request', 'Cancel request'),
    iconKey: 'x',
    next: SocialAction.RequestConnection,
  },
  {
    action: ConnectionAction.AcceptConnection,
    title: text('accept_connection_request', 'Accept request'),
    iconKey: 'plus',
    next: SocialAction.Disconnect,
  },
  {
    action: ConnectionAction.RejectConnection,
    title: text('reject_connection_request', 'Decline request'),
    iconKey: 'x',
    next: SocialAction.RequestConnection,
  },
  {
    action: ConnectionAction.RequestConnection,
    title: text('connect', 'Connect'),
    iconKey: 'Request Connection',
    next: SocialAction.CancelRequestConnection,
  },
]

const REPORT_REASONS: Text[] = [
  text('block_reason.not_interested', "I'm not interested in this person"),
  text('block_reason.suspicious_or_spam', "It's suspicious or spam"),
  text('block_reason.abusive_or_harmful', "It's abusive or harmful"),
  text('block_reason.harrasment', "It's harassment"),
]

export interface SocialOperations<Person extends SocialPerson = SocialPerson> {
  message(person: Person): void
  /** `allowedAfterwards` is for the optimistic update. */
  updateConnection(person: Person, action: ConnectionAction, allowedAfterwards: SocialAction[]): void
  report(person: Person, reason: string, block: boolean): void
  /** Opens a submenu with a title. */
  openQuickMenu(title: string, entries: MenuItem[]): void
}

/** The menu entries for what the viewer can do towards a person. */
export function buildSocialMenuItems<Person extends SocialPerson>(
  person: Person,
  { message, updateConnection, report, openQuickMenu }: SocialOperations<Person>,
  t: TFunction,
): MenuItem[] {
  const allowed = person.socialActionsAllowed ?? []
  const step = CONNECTION_STEPS.find(({ action }) => allowed.includes(action))
  const items: MenuItem[] = []

  if (allowed.includes(SocialAction.Message))
    items.push({ id: 'message', title: text('message', 'Message')(t), iconKey: 'Email', onClick: () => message(person) })
  if (step) {
    const { action, title, iconKey, next } = step
    const afterwards = [...allowed.filter((each) => each !== action), next]
    items.push({ id: action, title: title(t), iconKey, onClick: () => updateConnection(person, action, afterwards) })
  }

  const askWhetherToBlock = (reason: string) =>
    openQuickMenu(reason, [
      { id: 'block-user', title: text('block', 'Report and block')(t), onClick: () => report(person, reason, true) },
      { id: 'no-block-user', title: text('dont_block', "Report, but don't block")(t), onClick: () => report(person, reason, false) },
    ])
  const reportTitle = text('report', 'Report')(t)
  const askForReason = () =>
    openQuickMenu(
      reportTitle,
      REPORT_REASONS.map((reason) => reason(t)).map((reason) => ({ id: reason, title: reason, onClick: () => askWhetherToBlock(reason) })),
    )
  return [...items, { id: 'report', title: reportTitle, iconKey: 'Report', onClick: askForReason }]
}
