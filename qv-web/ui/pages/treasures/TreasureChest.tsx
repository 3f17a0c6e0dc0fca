import '@fontsource/mouse-memoirs/400.css'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useQuestForLoggedInUserByRainbowRoadUrlQuery } from 'qv-core/graphql/quest/generated/queries'
import { createRefsByName, useCurrentSection, useSections } from 'qv-core/utilities/sections'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { CreationThumb } from '../../components/quest/CreationThumb'
import '../../components/quest/carousel.css'
import { type CreationState, getCreationStateImage, isSkillResource, sumAccruedResources } from '../../components/quest/questState'
import { ResourceIcon } from '../../components/quest/ResourceIcon'
import { SKILL_RESOURCES } from '../../components/quest/skillResources'
import { CurrentUserMiniAvatar } from '../../components/questEdition/screens'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { ArrowLeftIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import './TreasureChest.css'
import { CreationDetail, ResourceDetail } from './treasureDetails'

const url = APP_CONFIG.public.main_quest_url ?? ''

const DETAIL = {
  sectionClassName: 'no-top-padding no-bottom-padding no-notch tamberly-modal',
  customCloseButton: true,
}

/** What the user has collected in the deployment's main quest. */
export function TreasureChest() {
  const { data, loading, error, refetch } = useQuestForLoggedInUserByRainbowRoadUrlQuery({
    variables: { url },
    skip: !url,
  })
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  const quest = data?.getQuestForLoggedInUserByRainbowRoadUrl
  const creations = quest?.creationsState ?? []
  const names = creations.length > 0 ? ['resources', 'creations'] : ['resources']
  // Don't show zeros while the data is loading.
  const resources = loading && !data ? {} : sumAccruedResources(quest?.accruedResources)
  return <Chest key={names.join()} names={names} creations={creations} resources={resources} />
}

interface ChestProps {
  /** The names of the sections to show. */
  names: string[]
  creations: CreationState[]
  resources: Record<string, number>
}

const LABELS: Record<string, string> = { resources: 'Skill Resources', creations: 'Creations' }

function Chest({ names, creations, resources }: ChestProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const [refs] = useState(() => createRefsByName<HTMLElement>(names))
  const { on, scrollTo } = useSections(refs)
  const { current } = useCurrentSection(on, scrollTo)
  return (
    <article className="treasure-chest">
      <Link to="/my-quests" className="treasure-back" aria-label={t('common:quest.back_to_quest', 'Back to the quest')}>
        <ArrowLeftIcon size={28} strokeWidth={3} />
      </Link>
      <header>
        <CurrentUserMiniAvatar circleClass="treasure-avatar" />
        <h1>Treasure Chest</h1>
      </header>
      <nav>
        {names.map((name) => (
          <button
            key={name}
            type="button"
            className={`treasure-nav-button ${name === current ? 'active' : ''}`.trimEnd()}
            aria-pressed={name === current}
            onClick={() => scrollTo[name](true, { block: 'nearest', inline: 'start' })}
          >
            {LABELS[name]}
          </button>
        ))}
      </nav>
      <div className="carousel treasure-body">
        <section ref={refs.resources} inert={current !== 'resources'}>
          {Object.entries(resources).map(
            ([type, count]) =>
              isSkillResource(type) && (
                <button
                  key={type}
                  type="button"
                  className="treasure-resource-icon"
                  onClick={() => newModal(<ResourceDetail type={type} count={count} />, DETAIL)}
                >
                  <ResourceIcon type={type} color={SKILL_RESOURCES[type].color} size="100px" quantity={count} hidePlus />
                </button>
              ),
          )}
        </section>
        {names.includes('creations') && (
          <section ref={refs.creations} className="treasure-creations" inert={current !== 'creations'}>
            {creations.map((state) => (
              <button
                key={state.creation?._id}
                type="button"
                className="creation-icon"
                aria-label={state.creation?.title ?? undefined}
                onClick={() => newModal(<CreationDetail state={state} />, DETAIL)}
              >
                <CreationThumb
                  foreground={getCreationStateImage(state)}
                  background={state.creation?.media?.thumb}
                  title={state.creation?.title}
                  hideTitle
                />
              </button>
            ))}
          </section>
        )}
      </div>
    </article>
  )
}
