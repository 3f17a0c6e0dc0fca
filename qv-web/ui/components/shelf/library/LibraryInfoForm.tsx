import { useCurrentUser } from 'qv-core/client/currentUser'
import { Navigate, useNavigate } from 'react-router'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { Lightbox } from '../../../dsc/overlay/Lightbox'
import { CARD_LIBRARY } from '../../card/cardTypes'
import { canCreate } from '../canCreate'
import { NewLibraryForm } from './NewLibraryForm'

/** The form for a new library as a page with its own URL. */
export default function LibraryInfoForm() {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  if (!currentUser) return <LoadingIndicator />
  if (!canCreate(currentUser, CARD_LIBRARY)) return <Navigate replace to="/" />
  return (
    <Lightbox isMounted close={() => navigate('/', { replace: true })} darkMode>
      {(close) => <NewLibraryForm close={close} />}
    </Lightbox>
  )
}
