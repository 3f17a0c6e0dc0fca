import { notBuiltYet } from '../generic/NotBuiltYet'

// What the quest edition's profile needs of accounts. Each becomes a lazy import as soon as it is there.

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
