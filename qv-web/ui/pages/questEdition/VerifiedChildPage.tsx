import { SkyPage } from '../../components/questEdition/SkyPage'
import { ButtonLink } from '../../dsc/button/Button'
import { CheckmarkIcon } from '../../dsc/icons'

/** A guest has become somebody's hero. */
export default function VerifiedChildPage() {
  return (
    <SkyPage>
      <section className="sky-card">
        <h1>
          <CheckmarkIcon size={40} /> Success!
        </h1>
        <p>Your account has been verified</p>
        <ButtonLink to="/">Return Home</ButtonLink>
      </section>
    </SkyPage>
  )
}
