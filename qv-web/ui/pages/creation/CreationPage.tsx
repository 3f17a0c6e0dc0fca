import { safeReturnTo } from 'qv-core/config/urls'
import { useLocation, useParams } from 'react-router'
import { CreationSlides } from '../../components/quest/CreationSlides'
import { getSingleParam, useGoBack } from '../../components/quest/useGoBack'
import './CreationPage.css'

/** A creation on its own page. */
export default function CreationPage() {
  const { url = '' } = useParams()
  const { search } = useLocation()
  const goBack = useGoBack()
  const returnUrl = safeReturnTo(getSingleParam('returnTo', search), '')
  return (
    <section className="creation-page">
      <CreationSlides cardUrl={url} questId={getSingleParam('quest', search)} returnUrl={returnUrl} goBack={goBack} />
    </section>
  )
}
