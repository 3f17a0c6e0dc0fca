import { useEffect, useEffectEvent } from 'react'
import { Picture } from '../../dsc/image/Picture'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import { useWallet } from '../wallet/useWallet'
import { getCredentialImage, useCredentials } from './credentials'

/** The credential for a finished quest. One that could not be issued at the quest's end is asked for again. */
export function CredentialPicture() {
  const { issueSkyforgeVc } = useWallet()
  const { credentials, loading, refetch } = useCredentials()
  const isMissing = credentials?.length === 0
  const issue = useEffectEvent(() => issueSkyforgeVc().then(() => refetch()))
  useEffect(() => {
    if (isMissing) issue()
  }, [isMissing])

  const picture = getCredentialImage(credentials?.[0]?.credentialSubject)
  if (picture) return <Picture url={picture} className="vc-thumb" resolutions={[130, 260, 390]} maxWidth={215} disableLink />
  return loading && <ModalLoading message="" />
}
