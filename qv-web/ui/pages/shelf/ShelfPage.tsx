import { useGetShelfByUrlQuery } from 'qv-core/graphql/card/generated/queries'
import { Navigate, useParams } from 'react-router'
import { PrivateContentWall } from '../../components/card/PrivateContentWall'
import { asCard } from '../../components/shelf/libraryCards'
import { useShelfBooks } from '../../components/shelf/useShelfBooks'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { ShelfBookGrid } from './ShelfBookGrid'
import { ShelfHeader } from './ShelfHeader'

/** A shelf and its books, as far as the viewer has access. */
export default function ShelfPage() {
  const { shelfName = '' } = useParams()
  const { data, error, refetch } = useGetShelfByUrlQuery({
    variables: { url: shelfName },
  })
  const list = useShelfBooks(shelfName)

  const shelf = data?.cardByUrl
  if (error && !shelf) return <LoadFailure error={error} retry={refetch} />
  if (!data) return <LoadingIndicator />
  if (!shelf) return <Navigate replace to="/404" />

  const { canUserView, level } = shelf.currentViewPermissions ?? {}
  if (canUserView === false && level === 'secret') {
    return (
      <div className="shelf-wall">
        <PrivateContentWall card={asCard(list.shelf ?? shelf)} />
      </div>
    )
  }
  const blockContent = canUserView === false && level === 'private'
  return (
    <>
      <ShelfHeader shelf={shelf} blockContent={blockContent} />
      {!blockContent && <ShelfBookGrid {...list} shelf={shelf} />}
    </>
  )
}
