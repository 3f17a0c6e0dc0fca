import { useRainbowRoadByUrlQuery } from 'qv-core/graphql/card/generated/queries'
import { useEffect } from 'react'
import { useLocation, useParams } from 'react-router'
import { useReopenedForm } from '../../components/editing/storedFormDraft'
import { getNotice } from '../../components/quest/getNotice'
import { RoadHeader } from '../../components/quest/road/RoadHeader'
import { getRoadClass, hasHeaderPicture } from '../../components/quest/road/roadLook'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { ListIcon, PencilIcon } from '../../dsc/icons'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { RainbowRoadLoading } from './RainbowRoadLoading'
import { RainbowRoadMainNode } from './RainbowRoadMainNode'
import { RainbowRoadNodeView } from './RainbowRoadNodeView'
import './RainbowRoadPage.css'
import { RainbowRoadSettingsModal } from './RainbowRoadSettingsModal'
import { RainbowRoadSidebar } from './RainbowRoadSidebar'
import { RoadEngagement } from './RoadEngagement'
import { useRainbowRoad } from './useRainbowRoad'

const DRAWER = { desktop: ModalType.Left, mobile: ModalType.Left }

/** A road: its description, and its stops from top to bottom. */
export default function RainbowRoadPage() {
  const { url = '' } = useParams()
  const location = useLocation()
  const { newModal, closeAllModals } = useModal()
  const road = useRainbowRoad(url)
  // biome-ignore lint/correctness/useExhaustiveDependencies: modals that a stop has opened belong to the previous URL
  useEffect(() => closeAllModals, [location])

  const openSettings = () => newModal(<RainbowRoadSettingsModal url={url} />, { className: 'full-height no-bottom-padding' })
  useReopenedForm(road ? road.data._id : url, { settings: openSettings })

  const { data: result, error, refetch } = useRainbowRoadByUrlQuery({ variables: { url } })
  const notice = getNotice(result?.cardByUrl)
  if (notice) return notice
  if (!road) return error ? <LoadFailure error={error} retry={refetch} /> : <RainbowRoadLoading />

  const { data, cssVars, aliases, addNode } = road
  const settings = data.rainbowRoadSettings
  const drawerColors = { foreground: cssVars['--rr-header-text-color'], background: cssVars['--rr-header-color'] }
  return (
    <article className={getRoadClass(settings)} style={cssVars}>
      <RoadHeader road={data} />
      {data.loggedInUserCanEdit && (
        <button type="button" className="road-tool road-settings" aria-label="Settings" onClick={openSettings}>
          <PencilIcon />
        </button>
      )}
      <section className="rainbow-road-body">
        {data.loggedInUserCanEdit && (
          <>
            <RainbowRoadMainNode
              title={data.title}
              settings={settings?.nodes}
              className={hasHeaderPicture(settings) && 'move-up'}
              {...{ addNode, aliases }}
            />
            <button
              type="button"
              className="road-tool road-list"
              aria-label="Stops on the road"
              onClick={() => newModal(<RainbowRoadSidebar url={url} />, { buttonColors: drawerColors }, DRAWER)}
            >
              <ListIcon />
            </button>
          </>
        )}
        <ol className="rainbow-road-nodes">
          {data.nodes?.map((node, index) => (
            <RainbowRoadNodeView key={index} node={node} settings={settings?.nodes} />
          ))}
        </ol>
        <RoadEngagement {...data} />
      </section>
    </article>
  )
}
