import type { CurrentUser } from 'qv-core/client/currentUser'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultProfileImage } from '../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'

export function ProfilePicture({ user }: { user: CurrentUser }) {
  const [src, srcSet] = getBackgroundImageSet(user.profile?.picture || getDefaultProfileImage())
  return <ImageSetBackground className="profile-picture" src={src} srcSet={srcSet} />
}
