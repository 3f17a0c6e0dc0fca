import { notBuiltYet } from '../generic/NotBuiltYet'

interface HeroEditProps {
  onSubmit(): void
  onCancel(): void
  /** Gives a player without a hero one by chance. */
  randomize?: boolean
}
export const HeroEdit = notBuiltYet<HeroEditProps>('Edit your hero')
export const HeroAvatar = notBuiltYet<{ avatar: string; colors: { skinTone: string } }>('Your hero')

export const LockedDoor = notBuiltYet<{ successCallback(): void }>('Locked Door')

interface ClassCodeLockedDoorProps {
  isEphemeral?: boolean
  isVerifying: boolean
  handleRedirect(): void
}
export const ClassCodeLockedDoor = notBuiltYet<ClassCodeLockedDoorProps>('Locked Door')

export const TamberlyLandingPage = notBuiltYet('Welcome')
export const TamberlySignupPage = notBuiltYet('Create your account')
export const ClassCodeSignupPage = notBuiltYet('Sign up with a class code')
export const TamberlyLoginPage = notBuiltYet('Log in to play')
export const TamberlyForgotPasswordPage = notBuiltYet('Forgot your password')
export const TamberlyResetPasswordPage = notBuiltYet('Choose a new password')
export const TamberlyVerifyWallPage = notBuiltYet('Verify your account')
export const VerifiedChildPage = notBuiltYet('Your account is verified')
export const VerifyGuardianPage = notBuiltYet('Verify as a guardian')
export const AccountSwitchPage = notBuiltYet('Switch heroes')
export const GuardianSettings = notBuiltYet('Guardian settings')
export const ChildPermissions = notBuiltYet('Permissions')
