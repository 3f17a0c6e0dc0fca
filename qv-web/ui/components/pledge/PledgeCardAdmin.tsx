import type { CurrentUser } from 'qv-core/client/currentUser'
import { type RunPledgeOverviewJobQuery, useRunPledgeOverviewJobQuery } from 'qv-core/graphql/analytics/generated/queries'
import { compact } from 'qv-core/utilities/objects'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { ChatIcon, GlobeIcon, PeopleIcon, TrophyIcon } from '../../dsc/icons'
import '../../dsc/style/tabStrip.css'
import { getPledgeStatsTimeWindows, type TimeWindow } from '../administration/analytics/timeWindows'
import './PledgeCardAdmin.css'
import type { CardWithTasks, Pledge, PledgeAlias } from './pledge'
import { usePledgeText } from './usePledgeText'

interface PledgeCardAdminProps {
  alias: PledgeAlias
  /** Adds the statistics of their active group. */
  currentUser?: Pick<CurrentUser, 'activeGroup'> | null
  /** Only editors see when others have kept the pledge. */
  isEditor?: boolean | null
}

/** How many people keep a pledge and how many they have recruited: everybody, the members of a group, or the user alone. */
export default function PledgeCardAdmin({ alias: { url, item }, currentUser, isEditor }: PledgeCardAdminProps) {
  const { t } = useTranslation()
  const text = usePledgeText(item?.whitelabelVerbage)
  const [statsTab, setStatsTab] = useState('global')
  const [timeTab, setTimeTab] = useState('all-time')
  const group = currentUser?.activeGroup
  const isPersonal = statsTab === 'personal'

  const scopes: Choice[] = compact([
    { id: 'global', label: text('global_stats', 'Everybody') },
    group && { id: 'group', label: text('group_stats', 'My group'), filter: { type: 'GROUP', values: [group._id] } },
    { id: 'personal', label: text('personal_stats', 'Only me') },
  ])
  const windows = getPledgeStatsTimeWindows(t).filter(({ filter }) => !filter || isPersonal || isEditor)
  const timeWindow = windows.find(({ id }) => id === timeTab) ?? windows[0]!
  const filters = compact([timeWindow.filter, scopes.find(({ id }) => id === statsTab)?.filter])
  const { data, error, refetch } = useRunPledgeOverviewJobQuery({
    variables: { pledgeUrl: url, filters, secondaryFilters: [...filters, { type: 'RECRUIT_TYPE', values: ['NEW'] }] },
    skip: isPersonal,
  })
  const counts = isPersonal ? getOwnCounts(item, timeWindow.id) : data && getCounts(data)
  const rows = [
    { id: 'members', Icon: PeopleIcon, title: text('report_total_members', 'Members') },
    { id: 'nations', Icon: GlobeIcon, title: text('nations_participating', 'Nations') },
    { id: 'interactions', Icon: ChatIcon, title: text('total_interactions', 'Times done') },
    { id: 'recruits', Icon: TrophyIcon, title: text('new_recruits', 'New recruits') },
  ] as const
  return (
    <section className="pledge-statistics">
      <h3 dir="auto">{item?.title}</h3>
      <header>
        <Choices choices={scopes} chosen={statsTab} choose={setStatsTab} />
        {windows.length > 1 && <Choices choices={windows} chosen={timeWindow.id} choose={setTimeTab} />}
      </header>
      {!counts && error ? (
        <LoadFailure error={error} retry={refetch} />
      ) : (
        <dl>
          {rows
            .filter(({ id }) => !counts || id in counts)
            .map(({ id, Icon, title }) => (
              <div key={id}>
                <dt>
                  <Icon size={18} />
                  {title}
                </dt>
                <dd>{counts ? (counts[id] ?? 0).toLocaleString('en') : <LoadingIndicator shape="line" />}</dd>
              </div>
            ))}
        </dl>
      )}
    </section>
  )
}

type Counts = Partial<Record<'members' | 'nations' | 'interactions' | 'recruits', number | null>>

const getCounts = ({ membershipAnalytics, nationAnalytics, filteredRecruitAnalytics }: RunPledgeOverviewJobQuery): Counts => ({
  members: membershipAnalytics?.aggregationCount,
  nations: nationAnalytics?.aggregationCount,
  interactions: membershipAnalytics?.engagementCount,
  recruits: filteredRecruitAnalytics?.aggregationCount,
})

/** The fields with the user's own counts, by time window. */
const OWN_COUNTS: Record<string, [interactions: keyof Pledge, recruits: keyof Pledge]> = {
  'all-time': ['currentUsersPledges', 'successfulPledgesAll'],
  'last-month': ['currentUsersPledgesMonth', 'successfulPledgesMonth'],
  today: ['currentUsersPledgesDay', 'successfulPledgesDay'],
}

function getOwnCounts(item: CardWithTasks | null | undefined, timeWindow: string): Counts {
  const sum = (count: keyof Pledge) => (item?.pledgeItems?.pledges ?? []).reduce((total, pledge) => total + Number(pledge?.[count] ?? 0), 0)
  const [interactions, recruits] = OWN_COUNTS[timeWindow]!
  return { interactions: sum(interactions), recruits: sum(recruits) }
}

type Choice = Pick<TimeWindow, 'id' | 'label' | 'filter'>

interface ChoicesProps {
  choices: Choice[]
  chosen: string
  choose(id: string): void
}

const Choices = ({ choices, chosen, choose }: ChoicesProps) => (
  <div className="tab-strip">
    {choices.map(({ id, label }) => (
      <button key={id} type="button" aria-pressed={id === chosen} onClick={() => choose(id)}>
        {label}
      </button>
    ))}
  </div>
)
