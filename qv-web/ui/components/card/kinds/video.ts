import { VideoIcon } from '../../../dsc/icons'
import { VideoItem } from '../bodies/VideoItem'
import type { CardKind } from '../cardKinds'
import { picturePost } from './sharedKinds'

export const video: CardKind = {
  ...picturePost,
  icon: VideoIcon,
  media: { Item: VideoItem },
  isAllowedByDefault: true,
  hasOptionalTitle: true,
}
