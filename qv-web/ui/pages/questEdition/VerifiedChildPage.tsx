import { SkyPage } from '../../components/questEdition/SkyPage'
import { ButtonLink } from '../../dsc/button/Button'
import { CheckmarkIcon } from '../../dsc/icons'

/** Confirms that a guest now belongs to a guardian. */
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
