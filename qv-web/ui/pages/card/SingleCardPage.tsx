import { useApolloClient } from '@apollo/client/react'
import { logger } from 'qv-core/services/logger'
import { useEffect, useState } from 'react'
import { useParams } from 'react-router'
import { useFetchCard } from '../../components/card/useFetchCard'
import { SQUARE_LOADING_ANIMATION } from '../../dsc/animation/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { findCachedCard } from './findCachedCard'
import { SingleCardView } from './SingleCardView'

const log = logger('SingleCardPage')

/** A card on a page of its own, for whoever has its link. */
export default function SingleCardPage() {
  const { postId = '' } = useParams()
  return <CardAt key={postId} url={postId} />
}

function CardAt({ url }: { url: string }) {
  const { cache } = useApolloClient()
  const [known] = useState(() => findCachedCard(cache, url))
  const { data, error } = useFetchCard(url)
  useEffect(() => {
    if (error) log.error(error)
  }, [error])

  if (error) return <EmptyState type="error" declaration="Eek!" instruction="There must have been an error" />
  const card = data ? data.cardByUrl : known
  return card === undefined ? <SingleCardLoading /> : <SingleCardView card={card} />
}

const SingleCardLoading = () => (
  <div className="single-card-loading">
    <LottieAnimation lottieData={SQUARE_LOADING_ANIMATION} height={50} width={200} />
  </div>
)
