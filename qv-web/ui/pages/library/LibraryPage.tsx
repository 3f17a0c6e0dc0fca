import { getQueryParam } from 'qv-core/config/urls'
import { useLibraryByUrlQuery } from 'qv-core/graphql/card/generated/library'
import { useChildrenFromCardQuery } from 'qv-core/graphql/card/generated/queries'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import { isEmptyCard } from 'qv-core/utilities/objects'
import { useLocation, useParams } from 'react-router'
import { ContentCardView } from '../../components/card/ContentCardView'
import { CARD_SHELF } from '../../components/card/cardTypes'
import { useFetchCard } from '../../components/card/useFetchCard'
import { useShelfBooks } from '../../components/shelf/useShelfBooks'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { ChevronRightIcon } from '../../dsc/icons'
import { Row, RowLink } from '../../dsc/list/Row'
import { ShelfBookGrid } from '../shelf/ShelfBookGrid'
import './LibraryPage.css'

/** A library with all its shelves, for embedding in other sites. */
export default function LibraryPage() {
  const { libraryURL = '' } = useParams()
  const cardUrl = getQueryParam('cc', useLocation().search)
  const { data, error, refetch } = useLibraryByUrlQuery({ variables: { url: libraryURL } })
  const library = data?.cardByUrl

  if (error && !library) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator />
  if (!library) return <EmptyState isPage declaration="There is no such library." />
  return (
    <div className="library-page">
      <h1>{library.title}</h1>
      {cardUrl && <LinkedCard url={cardUrl} />}
      {library.type === CARD_SHELF ? <ShelfSection url={libraryURL} /> : <Shelves libraryUrl={libraryURL} />}
    </div>
  )
}

/** The card that the embedding page asked for: posts are shown in full, containers as a link. */
function LinkedCard({ url }: { url: string }) {
  const card = useFetchCard(url).data?.cardByUrl
  if (!card || isEmptyCard(card)) return null
  const { title, media, reference } = card
  return (
    <section className="library-page-named" aria-label={title ?? undefined}>
      {getCardFacts(card.type).isContainer ? (
        <Row avatar={{ name: title, picture: media?.thumb ?? reference?.coverImage, isPerson: false }} end={<ChevronRightIcon />}>
          <RowLink to={reference?.href ?? ''}>{title}</RowLink>
        </Row>
      ) : (
        <ContentCardView card={card} chapterSettings={reference?.chapterSource?.library_settings} showReferenceHeader />
      )}
    </section>
  )
}

function Shelves({ libraryUrl }: { libraryUrl: string }) {
  const { data, error, refetch } = useChildrenFromCardQuery({ variables: { url: libraryUrl, limit: 50 } })
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  const shelves = data?.childrenFromCard?.filter(({ type }) => type === CARD_SHELF)
  return shelves?.map(({ _id, url, title }) => url && <ShelfSection key={_id} url={url} title={title} />)
}

/** Books with a subtype contain a group's own channels and dashboards, so they are hidden. */
function ShelfSection({ url, title }: { url: string; title?: string | null }) {
  const { shelf, books: all, ...query } = useShelfBooks(url)
  const books = all?.filter(({ subtype }) => !subtype)
  if (books?.length === 0) return null
  return (
    <section>
      {title && <h2>{title}</h2>}
      {shelf && <ShelfBookGrid shelf={shelf} books={books} {...query} />}
      {!shelf && (query.error ? <LoadFailure error={query.error} retry={query.refetch} /> : <LoadingIndicator />)}
    </section>
  )
}
