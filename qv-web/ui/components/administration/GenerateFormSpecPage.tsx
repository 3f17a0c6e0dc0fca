import { useCurrentUser } from 'qv-core/client/currentUser'
import { PostingFormSpecGenerator } from '../posting/screens'
import './GenerateFormSpecPage.css'
import { PlatformCardEditor, PlatformSurveyGenerator } from './screens'

/** Creates the platform's job forms, sign-up questions and card. Super admins do this once. */
export default function GenerateFormSpecPage() {
  const { currentUser } = useCurrentUser()
  const isSuperAdmin = Boolean(currentUser?.isUserSuperAdmin)
  return (
    <div className="formspec-page">
      <PostingFormSpecGenerator />
      <p>
        {isSuperAdmin ? 'Current user is a super administrator.' : 'Current user is not authorized.'} You must be a super administrator to
        modify the following:
      </p>
      {isSuperAdmin && (
        <>
          <PlatformSurveyGenerator />
          <PlatformCardEditor />
        </>
      )}
    </div>
  )
}
