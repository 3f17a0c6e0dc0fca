import { ResendButton } from '../../components/questEdition/account/ResendButton'
import { DoorPicture } from '../../components/questEdition/editionIcons'
import { SkyPage } from '../../components/questEdition/SkyPage'
import { ButtonLink } from '../../dsc/button/Button'

/** Shown to new guardians after the sign-up: asks them to verify their email address, which they can also do later. */
export default function VerifyWall() {
  return (
    <SkyPage>
      <h1>Locked Door</h1>
      <p>Check your email for verification</p>
      <DoorPicture />
      <div className="sky-actions">
        <ButtonLink variant="secondary" to="/account/switch">
          Skip
        </ButtonLink>
        <ResendButton />
      </div>
    </SkyPage>
  )
}
