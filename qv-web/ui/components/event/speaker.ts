import { compact } from 'qv-core/utilities/objects'
import type { ImageUploadState } from '../../dsc/upload/imageUploadState'

/** A speaker as the event forms hold them. */
export interface Speaker {
  _id: string
  name: string
  bio: string
  profileThumb: ImageUploadState
}

/** A speaker who was entered, but has no account yet. */
export interface NewSpeaker {
  username: string
  email: string
  bio: string
  picture: string
}

interface Location {
  city?: string | null
  state?: string | null
  country?: string | null
}

interface SpeakerProfile extends Omit<Location, 'state'> {
  full_name?: string | null
  short_bio?: string | null
  picture?: string | null
  website?: string | null
  linkedInProfile?: string | null
  organization?: { name?: string | null } | null
  location?: Location | null
}

export function userToSpeaker({ _id, profile }: { _id?: string | null; profile?: SpeakerProfile | null }): Speaker {
  const { full_name, short_bio, picture } = profile ?? {}
  return { _id: _id ?? '', name: full_name ?? '', bio: short_bio ?? '', profileThumb: { image: picture ?? '' } }
}

function formatLocation({ city, country, location }: SpeakerProfile) {
  const parts = compact([city || location?.city, location?.state, country || location?.country])
  return parts.length > 0 && compact([city || location?.city, location?.state, country || location?.country || 'USA']).join(', ')
}

/** The organization, and the location or else a web address: "Riverside Trust • Delft, Netherlands". */
export function formatUserSubtitle(profile: SpeakerProfile): string | null {
  const { organization, website, linkedInProfile } = profile
  return compact([organization?.name, formatLocation(profile) || website || linkedInProfile]).join(' • ') || null
}
