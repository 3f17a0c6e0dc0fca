import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { LocationValue } from '../../../dsc/location/locationValue'
import type { Organization } from '../../organization/OrganizationPicker'
import type { SignupAnswers } from './questionPages'

/** Everything that the wizard asks, in one flat record. */
export interface SignupState {
  /** "phone" or "email"; another one has no form. */
  mode: string
  email: string
  password: string
  passwordVerification: string
  phone: string
  /** The code that proved the phone number, as long as the number stays the same. */
  phoneCode: string
  username: string
  isAnonymous: boolean
  country: string
  location: LocationValue | null
  language: string
  firstName: string
  lastName: string
  bio: string
  birthday: string
  profilePhoto: string
  customFields: SignupAnswers
  organization: Organization | null
  protectionLevel: ViewPermission
  ofAge: boolean
  termsOfService: boolean
  privacyPolicy: boolean
}

type Text = string | null

/** Somebody for whom an account has been prepared, with what the server tells about him. */
export interface PreparedAccount {
  _id: string
  profile?: {
    email?: Text
    full_name?: Text
    first_name?: Text
    last_name?: Text
    country?: Text
    short_bio?: Text
    birthday?: Text
    picture?: Text
  } | null
}

interface SignupStart {
  person?: PreparedAccount | null
  email?: string | null
  mode?: string | null
  language: string
  hideAgeConsent?: boolean
}

/** "MM/DD/YYYY", and a day that exists. */
function isBirthday(text: string) {
  const [, month, day, year] = /^(\d\d)\/(\d\d)\/(\d{4})$/.exec(text) ?? []
  return new Date(`${year}-${month}-${day}T00:00:00Z`).getUTCDate() === Number(day)
}

export function createSignupState({ person, email, mode, language, hideAgeConsent = false }: SignupStart): SignupState {
  const profile = person?.profile ?? {}
  const [firstName, lastName] = profile.full_name?.split(' ') ?? []
  return {
    mode: mode ?? (profile.email || email ? 'email' : 'phone'),
    email: profile.email || email || '',
    password: '',
    passwordVerification: '',
    phone: '',
    phoneCode: '',
    username: '',
    isAnonymous: false,
    country: profile.country ?? '',
    location: null,
    language,
    firstName: firstName || profile.first_name || '',
    lastName: lastName || profile.last_name || '',
    bio: profile.short_bio ?? '',
    birthday: profile.birthday && isBirthday(profile.birthday) ? profile.birthday : '',
    profilePhoto: profile.picture ?? '',
    customFields: {},
    organization: null,
    protectionLevel: ViewPermission.Private,
    ofAge: hideAgeConsent,
    termsOfService: false,
    privacyPolicy: false,
  }
}
