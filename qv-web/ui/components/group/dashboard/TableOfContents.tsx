import { GroupContentsPage } from 'qv-core/graphql/user/generated/queries'
import { Link } from 'react-router'
import TileItem from '../../card/bodies/TileItem'
import type { ContentCard } from '../../card/contentCard'
import { constructUrl } from '../../shelf/libraryCards'
import type { DashboardGroup } from '../group'
import { useGroupText } from '../groupText'
import { MoreCards } from './MoreCards'

interface TableOfContentsProps {
  group: DashboardGroup
  cards: readonly { _id: string; url?: string | null }[]
}

const TEXT_KEY = /(event|group)Dashboard\.subscriptions$/

/** The group's library as tiles. A group can give it another name. */
export function TableOfContents({ group, cards }: TableOfContentsProps) {
  const text = useGroupText(group)
  const ownTitle = group.whitelabelVerbage?.find(({ _id }) => TEXT_KEY.test(_id))?.plainText
  const title = ownTitle || text('subscriptions', 'Library')
  const aliases = cards.map((item) => ({ __typename: 'AliasItem', url: item.url, item }))
  return (
    <section className="dashboard-section">
      <h2>{group.shelf && group.currentUserIsAdmin ? <Link to={constructUrl(group.shelf.url)}>{title}</Link> : title}</h2>
      <div className="dashboard-contents">
        <TileItem card={{ aliases } as unknown as ContentCard} />
      </div>
      <MoreCards query={GroupContentsPage} variables={{ _id: group._id }} page={group.tableOfContents} />
    </section>
  )
}
