import { getSessionToken } from 'qv-core/client/sessionToken'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useEffect, useEffectEvent } from 'react'
import { Navigate, useLocation, useNavigate, useParams } from 'react-router'
import { CARD_RAINBOW_ROAD } from '../../components/card/cardTypes'
import { useMissingCredential } from '../../components/quest/credentials'
import { getNotice } from '../../components/quest/getNotice'
import { LoginInvitation } from '../../components/quest/LoginInvitation'
import type { QuestState } from '../../components/quest/questState'
import { RoadHeader } from '../../components/quest/road/RoadHeader'
import { getRoadClass, hasHeaderPicture } from '../../components/quest/road/roadLook'
import { QUESTABLE_ROAD } from '../../components/quest/road/roadNodes'
import { useCreationSlides } from '../../components/quest/useCreationSlides'
import { getSingleParam } from '../../components/quest/useGoBack'
import { useQuestLoading } from '../../components/quest/useQuest'
import { NoMainQuest } from '../../components/questEdition/NoMainQuest'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { useModal } from '../../dsc/overlay/useModal'
import { QuestHeaderNode } from './QuestHeaderNode'
import { QuestImagePrefetch } from './QuestImagePrefetch'
import { QuestNodeView } from './QuestNodeView'
import './QuestPage.css'
import { QuestSky } from './QuestSky'

/** A road as a quest, with the user's progress. */
export default function QuestPage() {
  const { url = '' } = useParams()
  const { quest, error, retry } = useQuestLoading(url)
  if (getSessionToken() === null) return <QuestForVisitors url={url} />
  if (error) return <QuestFailure url={url} error={error} retry={retry} />
  if (!quest) return <QuestLoading />
  const notice = getNotice(quest.rr)
  if (notice) return notice
  return quest.rr.subtype === QUESTABLE_ROAD ? <QuestRoad quest={quest} /> : <Navigate replace to={`/r/${url}`} />
}

/** A road that stores no progress is open to everybody. */
function QuestForVisitors({ url }: { url: string }) {
  const road = useSingleCardByURLQuery({ variables: { url } }).data?.cardByUrl
  const isOrdinary = road?.type === CARD_RAINBOW_ROAD && road.subtype !== QUESTABLE_ROAD
  return isOrdinary ? <Navigate replace to={`/r/${url}`} /> : <LoginInvitation url={url} />
}

const QuestLoading = () => (
  <div className="rainbow-road-loading">
    <TamberlyLoader />
  </div>
)

/** Explains why a quest couldn't start: its road is missing, closed to the user, or failed to load. */
function QuestFailure({ url, error, retry }: { url: string; error: unknown; retry(): unknown }) {
  const { data, loading } = useSingleCardByURLQuery({ variables: { url } })
  if (loading && !data) return <QuestLoading />
  if (data?.cardByUrl === null && url === APP_CONFIG.public.main_quest_url) return <NoMainQuest />
  return getNotice(data?.cardByUrl) ?? <LoadFailure error={error} retry={retry} />
}

function QuestRoad({ quest }: { quest: QuestState }) {
  const { closeAllModals } = useModal()
  // Modals that a stop has opened close with the quest.
  // biome-ignore lint/correctness/useExhaustiveDependencies: on unmount only
  useEffect(() => closeAllModals, [])
  const { rr, questId, nodes, cssVars, creations, creationsState, isComplete, nextStep } = quest
  useCreationFromUrl(questId)
  useMissingCredential(isComplete)
  const settings = rr.rainbowRoadSettings
  return (
    <article className={`${getRoadClass(settings)} sfl-questpage`} style={cssVars}>
      <QuestImagePrefetch creationsState={creationsState} creations={creations} />
      <RoadHeader road={rr} sky={<QuestSky isComplete={isComplete} />}>
        <QuestHeaderNode
          title={rr.title}
          settings={settings?.nodes}
          className={hasHeaderPicture(settings) && 'move-up header-node'}
          isNext={isComplete || nextStep === 'build'}
          {...{ questId, creations, creationsState, isComplete }}
        />
      </RoadHeader>
      <section className="rainbow-road-body">
        <ol className="rainbow-road-nodes">
          {nodes.map((node, index) => (
            <QuestNodeView key={index} settings={settings?.nodes} {...{ node, creationsState, questId, nextStep }} />
          ))}
        </ol>
      </section>
    </article>
  )
}

/** A creation in the URL opens over the quest, and is then removed from the URL. */
function useCreationFromUrl(questId: string) {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const openCreation = useCreationSlides(questId)
  const creationUrl = getSingleParam('creation', search)

  const open = useEffectEvent(() => {
    const params = new URLSearchParams(search)
    params.delete('creation')
    navigate({ pathname, search: params.toString() })
    openCreation(creationUrl)
  })
  useEffect(() => {
    if (!creationUrl) return
    // By then the modals of the previous page have closed.
    const timer = setTimeout(open, 300)
    return () => clearTimeout(timer)
  }, [creationUrl])
}
