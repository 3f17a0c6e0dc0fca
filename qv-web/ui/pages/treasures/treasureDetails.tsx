import { cssUrl } from 'qv-core/config/urls'
import type { SkillResource } from 'qv-core/graphql/generated/schemaTypes'
import { CreationProgressBar, PROGRESS_GREEN } from '../../components/quest/CreationProgressBar'
import { type CreationState, countCreationLevels, getCreationStateImage } from '../../components/quest/questState'
import { ResourceIcon } from '../../components/quest/ResourceIcon'
import { SKILL_RESOURCES } from '../../components/quest/skillResources'
import { Picture } from '../../dsc/image/Picture'

export const ResourceDetail = ({ type, count }: { type: SkillResource; count: number }) => (
  <article className="treasure-detail">
    <h1>{SKILL_RESOURCES[type].adjective}</h1>
    <p>SKILL RESOURCE</p>
    <ResourceIcon type={type} className="size-large" size="200px" color={SKILL_RESOURCES[type].color} quantity={count} hidePlus />
  </article>
)

export function CreationDetail({ state }: { state: CreationState }) {
  const { title, media } = state.creation ?? {}
  return (
    <article className="treasure-detail" style={media?.thumb ? { backgroundImage: cssUrl(media.thumb) } : undefined}>
      <h1>{title}</h1>
      <Picture url={getCreationStateImage(state)} className="creation-large-thumb" disableLink />
      <CreationProgressBar value={(state.level ?? 1) - 1} levels={countCreationLevels(state.creation)} numberColor={PROGRESS_GREEN} />
    </article>
  )
}
