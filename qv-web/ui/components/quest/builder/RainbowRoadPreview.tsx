import { useCurrentUser } from 'qv-core/client/currentUser'
import { PlusIcon } from '../../../dsc/icons'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { Picture } from '../../../dsc/image/Picture'
import { toRainbowRoadInput } from '../../navigation/rainbowRoadInput'
import { RoadHeader } from '../road/RoadHeader'
import { getMainNodeClass, getNodeClass, getNodeStyle, getRoadClass, getRoadPicture, getRoadStyle } from '../road/roadLook'
import type { RainbowRoadFormState } from './roadForm'
import './RainbowRoadPreview.css'

const WIDTHS = [110, 220, 330]

/** A preview of the road with one stop. */
export function RainbowRoadPreview({ heading, form }: { heading: string; form: RainbowRoadFormState }) {
  const { currentUser } = useCurrentUser()
  const { title, description, mediaIcon, rainbowRoadSettings: look } = toRainbowRoadInput(form)
  const icon = getRoadPicture(look?.nodes?.icon, title)
  return (
    <>
      <h2>{heading}</h2>
      <div className={`${getRoadClass(look)} road-preview`} style={getRoadStyle(look, title)} inert>
        <RoadHeader road={{ title, description, media: { icon: mediaIcon }, author: currentUser, rainbowRoadSettings: look }} />
        <div className="rainbow-road-body">
          <div className={getMainNodeClass(look?.nodes, form.header.useBackgroundImage && 'move-up')}>
            <span className="new-node">{icon ? <Picture url={icon} disableLink resolutions={WIDTHS} /> : <PlusIcon size={48} />}</span>
          </div>
          <ol className="rainbow-road-nodes">
            <li className={getNodeClass(look?.nodes)} style={getNodeStyle(look?.nodes)}>
              <span className="node-button">
                <Picture url={getDefaultCoverImage(title)} disableLink resolutions={WIDTHS} />
              </span>
              <div className="bg-spacer" />
            </li>
          </ol>
        </div>
      </div>
    </>
  )
}
