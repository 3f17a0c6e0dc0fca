import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../dsc/button/Button'
import './Sky.css'
import { SkyForgeLogo } from './SkyForgeLogo'
import { FAT_ARROW_LEFT_ICON } from './TamberlyLoader'

/** A page of the quest edition, such as its login. */
export const SkyPage = ({ children }: { children: ReactNode }) => (
  <div className="sky-page">
    <SkyForgeLogo />
    {children}
  </div>
)

/** Wraps a page that exists in all editions. In the quest edition, the page gets that edition's background. */
export const EditionBackground = ({ children }: { children: ReactNode }) => (IS_QUEST_EDITION ? <SkyPage>{children}</SkyPage> : children)

const arrow = <img src={FAT_ARROW_LEFT_ICON} alt="arrow-left" />

export const BackButton = ({ onClick }: { onClick(): void }) => (
  <Button variant="quiet" icon={arrow} onClick={onClick}>
    BACK
  </Button>
)

export const BackLink = ({ to }: { to: string }) => (
  <ButtonLink variant="quiet" icon={arrow} to={to}>
    BACK
  </ButtonLink>
)

/** The error of a field or of a whole form. */
export const SkyError = ({ children }: { children?: ReactNode }) =>
  children ? (
    <p className="sky-error" role="alert">
      {children}
    </p>
  ) : null
