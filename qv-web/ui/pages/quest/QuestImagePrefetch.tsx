import { fixImageUrl } from 'qv-core/services/images/imageUrls'
import { getCreationStateImage, type QuestState } from '../../components/quest/questState'
import { SKILL_RESOURCES } from '../../components/quest/skillResources'

const OWN_PICTURES = [
  ...Object.values(SKILL_RESOURCES).map(({ picture }) => picture),
  ...['creations-background', 'quest-end', 'wood-background', 'wood-button'].map((name) => `/images/quest/${name}.svg`),
]

/** Preloads the pictures in the quest's modals. */
export function QuestImagePrefetch({ creationsState, creations }: Pick<QuestState, 'creationsState' | 'creations'>) {
  const started = new Set(creationsState.map(({ creation }) => creation?._id))
  const stored = [
    ...creations.map(({ media }) => media?.thumb),
    ...creationsState.map((state) => getCreationStateImage(state)),
    ...creations.filter(({ _id }) => !started.has(_id)).map(({ creationItems }) => creationItems?.silhouetteImage),
  ]
  const urls = [...OWN_PICTURES, ...stored.flatMap((url) => (url ? [fixImageUrl(url)] : []))]
  return [...new Set(urls)].map((url) => <link key={url} rel="prefetch" href={url} />)
}
