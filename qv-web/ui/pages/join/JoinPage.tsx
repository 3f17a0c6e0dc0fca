import { getQueryParam } from 'qv-core/config/addresses'
import { useLocation, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { JoinGroupForm } from '../../components/account/join/JoinGroupForm'
import { LibraryGate } from '../../components/account/LibraryGate'
import { EmptyState } from '../../dsc/feedback/EmptyState'

export default function JoinPage() {
  const { libraryURL, shortCode } = useParams()
  const { search } = useLocation()
  return (
    <LibraryGate libraryUrl={libraryURL} failure={<EmptyState type="error" declaration=" There was an error " />}>
      <IntroPageLayout>
        <JoinGroupForm
          key={shortCode}
          shortCode={shortCode}
          returnUrl={getQueryParam('returnTo', search)}
          groupId={getQueryParam('groupId', search)}
        />
      </IntroPageLayout>
    </LibraryGate>
  )
}
