import { getQueryParam } from 'qv-core/config/urls'
import { useLocation, useParams } from 'react-router'
import { IntroPageLayout } from '../../components/account/IntroPageLayout'
import { JoinGroupForm } from '../../components/account/join/JoinGroupForm'
import { LibraryGate } from '../../components/account/LibraryGate'

export default function JoinPage() {
  const { libraryURL, shortCode } = useParams()
  const { search } = useLocation()
  return (
    <LibraryGate libraryUrl={libraryURL}>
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
