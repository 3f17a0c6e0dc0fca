import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { getEngagementModules } from '../../components/card/footer/engagementModules'
import type { Road } from '../../components/quest/road/roadNodes'
import './RoadEngagement.css'

/** What readers can do with a road, as chosen by its author. */
export function RoadEngagement({ url, library_settings }: Pick<Road, 'url' | 'library_settings'>) {
  const modules = getEngagementModules(library_settings?.engagementTypes ?? [])
  const card = useSingleCardByURLQuery({ variables: { url: url ?? '' }, skip: modules.length === 0 }).data?.cardByUrl
  return (
    card && (
      <footer className="road-engagement">
        {modules.map(({ id, Button }) => (
          <Button key={id} card={card} context={{}} />
        ))}
      </footer>
    )
  )
}
