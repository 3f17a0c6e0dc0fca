import type { UpdateUserInput } from 'qv-core/graphql/generated/schemaTypes'
import { ensure } from '../errors'
import { withPoints } from '../event/sessions'
import { ownPicture, safeLink } from '../input/safeUrl'
import type { StoredProfile } from '../store/records'
import { mergeAnswers } from './customFields'
import { organizations } from './organizations'

/** Clients send this in place of a new account's `_id`, which they don't know yet. */
const OWN_ID = '>>->INSERT ID HERE<-<<'

const MAX_NAME_LENGTH = 256
const WEBSITE = /^(https?:\/\/)?[^\s/.]+(\.[^\s/.]+)+(:\d+)?([/?#]\S*)?$/i

type ProfileInput = Partial<Omit<UpdateUserInput, '_id' | 'email'>>

interface Owner {
  _id: string
  profile: StoredProfile
  activeGroup?: string | null
}

function answersFrom({ _id, profile, activeGroup }: Owner, sets: ProfileInput['customFields']) {
  const withOwnId = (values: readonly (string | null | undefined)[] | null | undefined) =>
    values?.map((value) => (value === OWN_ID ? _id : value))
  return mergeAnswers(
    profile.customFields,
    // Without a `url`, the questions are those of the active group.
    sets?.map((set) => ({
      ...set,
      parentUrl: set?.parentUrl || activeGroup,
      values: set?.values?.map((value) => value && { ...value, values: withOwnId(value.values) }),
    })),
  )
}

/** Fields that the input doesn't contain stay as they are. Null clears a field, except for the name. */
export function mergeProfile(owner: Owner, input: ProfileInput): StoredProfile {
  const { full_name, picture, coverPhoto, website, location, organization, customFields, ...rest } = input
  const websiteUrl = website && safeLink(website.trim())
  ensure(!websiteUrl || WEBSITE.test(websiteUrl), 'Please enter the address of a website, such as www.example.org.')
  ensure(!organization || organizations.get(organization), 'This organization no longer exists.')
  const changes: StoredProfile = {
    ...rest,
    full_name: full_name?.trim().slice(0, MAX_NAME_LENGTH) || undefined,
    picture: ownPicture(picture),
    coverPhoto: ownPicture(coverPhoto),
    website: websiteUrl,
    location: withPoints(location),
    organization,
    customFields: answersFrom(owner, customFields),
  }
  const sentFields = Object.entries(changes).filter(([, value]) => value !== undefined)
  return { ...owner.profile, ...Object.fromEntries(sentFields) }
}
