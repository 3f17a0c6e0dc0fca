import { useApolloClient } from '@apollo/client/react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useFetchCard } from '../../components/card/useFetchCard'
import { SQUARE_LOADING_ANIMATION } from '../../dsc/animation/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { findCachedCard } from './findCachedCard'
import { SingleCardView } from './SingleCardView'

/** A card on a page of its own, for whoever has its link. */
export default function SingleCardPage() {
  const { postId = '' } = useParams()
  return <CardAt key={postId} url={postId} />
}

function CardAt({ url }: { url: string }) {
  const { cache } = useApolloClient()
  const [known] = useState(() => findCachedCard(cache, url))
  const { data, error, refetch } = useFetchCard(url)

  const card = data ? data.cardByUrl : known
  if (error && !card) return <LoadFailure error={error} retry={refetch} />
  return card === undefined ? <SingleCardLoading /> : <SingleCardView card={card} />
}

const SingleCardLoading = () => (
  <div className="single-card-loading">
    <LottieAnimation lottieData={SQUARE_LOADING_ANIMATION} height={50} width={200} />
  </div>
)
