import { Picture } from '../../dsc/image/Picture'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import { getCredentialImage, useCredentials } from './credentials'

/** The credential for a completed quest. */
export function CredentialPicture() {
  const { credentials, loading } = useCredentials()
  const picture = getCredentialImage(credentials?.[0]?.credentialSubject)
  if (picture) return <Picture url={picture} className="vc-thumb" resolutions={[130, 260, 390]} maxWidth={215} disableLink />
  return loading && <ModalLoading message="" />
}
