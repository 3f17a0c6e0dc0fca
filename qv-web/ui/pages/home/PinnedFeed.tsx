import { useGetOwnLibraryQuery } from 'qv-core/graphql/card/generated/ownLibrary'
import { useGetChapterChildrenQuery } from 'qv-core/graphql/card/generated/queries'
import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { Link } from 'react-router'
import { ContentCardView } from '../../components/card/ContentCardView'
import { StarIcon } from '../../dsc/icons'
import './PinnedFeed.css'

const MAX_POSTS = 3

interface PinnedChapter {
  title?: string | null
  url?: string | null
  reference?: { href?: string | null } | null
}

/** The channel that the user's library pins to the home page. */
export function PinnedFeed() {
  const { data } = useGetOwnLibraryQuery()
  const chapter = data?.getUsersRootLibrary?.dashfeed
  return chapter?.url ? <Pinned key={chapter.url} chapter={chapter} /> : null
}

function Pinned({ chapter: { title, url, reference } }: { chapter: PinnedChapter }) {
  const { data } = useGetChapterChildrenQuery({ variables: { url: url ?? '', limit: MAX_POSTS } })
  const posts = data?.paginatedChildrenFromCard?.results ?? []
  if (posts.length === 0) return null
  return (
    <section className="pinned-feed">
      <h2>
        <StarIcon size={18} />
        <Link to={reference?.href ?? ''}>{title}</Link>
      </h2>
      {posts.map((card) => (
        <ContentCardView
          key={card._id}
          card={card}
          viewType={ViewType.Listview}
          chapterSettings={card.reference?.chapterSource?.library_settings}
        />
      ))}
    </section>
  )
}
