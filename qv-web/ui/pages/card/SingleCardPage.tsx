import { useApolloClient } from '@apollo/client/react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useFetchCard } from '../../components/card/useFetchCard'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { findCachedCard } from './findCachedCard'
import { SingleCardView } from './SingleCardView'

/** A card on its own page, for people who have its link. */
export default function SingleCardPage() {
  const { postId = '' } = useParams()
  return <CardByUrl key={postId} url={postId} />
}

function CardByUrl({ url }: { url: string }) {
  const { cache } = useApolloClient()
  const [cached] = useState(() => findCachedCard(cache, url))
  const { data, error, refetch } = useFetchCard(url)

  const card = data ? data.cardByUrl : cached
  if (error && !card) return <LoadFailure error={error} retry={refetch} />
  return card === undefined ? <LoadingIndicator count={1} /> : <SingleCardView card={card} />
}
