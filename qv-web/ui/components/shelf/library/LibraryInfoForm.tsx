import { useCurrentUser } from 'qv-core/client/currentUser'
import { Navigate, useNavigate } from 'react-router'
import { CARD_LIBRARY } from '../../card/cardTypes'
import { mayCreate } from '../mayCreate'
import './LibraryInfoForm.css'
import { NewLibraryForm } from './NewLibraryForm'

/** A page of its own to make a library. */
export default function LibraryInfoForm() {
  const { currentUser } = useCurrentUser()
  const navigate = useNavigate()
  if (!mayCreate(currentUser, CARD_LIBRARY)) return <Navigate replace to="/" />
  return (
    <div className="library-info-form">
      <NewLibraryForm close={() => navigate('/')} />
    </div>
  )
}
