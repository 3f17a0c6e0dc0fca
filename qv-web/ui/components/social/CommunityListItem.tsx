import type { TaskCompletionFragment } from 'qv-core/graphql/card/generated/recordFragments'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { type ComponentType, createElement } from 'react'
import type { getWhitelabelVerbage } from '../generic/whitelabelVerbage'
import type { Group } from '../group/group'
import type { CommunityRowProps } from './CommunityRow'
import type { ListedCard } from './cardRowMenu'
import { CardRow } from './rows/CardRow'
import { GroupRow } from './rows/GroupRow'
import { PersonRow } from './rows/PersonRow'
import { RecruitRow } from './rows/RecruitRow'

interface Records {
  User: UserFragment
  Group: Group
  ContentCard: ListedCard
  TaskCompletion: TaskCompletionFragment
}

export interface RowOf<Source> extends Pick<CommunityRowProps, 'element' | 'connected' | 'matchData' | 'extraItemClass' | 'onClick'> {
  source: Source
  /** For recruits: the pledge's own texts, which replace the usual ones. */
  whitelabelVerbage?: Parameters<typeof getWhitelabelVerbage>[1]
}

const ROWS: { [Kind in keyof Records]: ComponentType<RowOf<Records[Kind]>> } = {
  User: PersonRow,
  Group: GroupRow,
  ContentCard: CardRow,
  TaskCompletion: RecruitRow,
}

/** A list row for a person, group, card or recruit. */
export const CommunityListItem = (props: RowOf<Records[keyof Records]>) =>
  createElement(ROWS[props.source.__typename!] as ComponentType<typeof props>, props)
