import { CustomFieldType, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { LocationValue } from '../../../dsc/location/locationValue'
import type { Organization } from '../../organization/OrganizationPicker'
import { answerTexts } from '../customStep/answers'
import type { SignupAnswers } from './questionPages'

/** All answers of the sign-up wizard. */
export interface SignupState {
  /** "phone" or "email"; no other mode has a form. */
  mode: string
  email: string
  password: string
  passwordVerification: string
  phone: string
  /** The code that verified the phone number. It is cleared when the number changes. */
  phoneCode: string
  /** The server's proof that the code was correct. */
  phoneProof: string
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

/** An account that others have prepared for the person, with the profile that is known so far. */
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

/** Whether the text is an existing date in the form "MM/DD/YYYY". */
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
    phoneProof: '',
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

/** Adds an answer. A location or organization that is no longer shared in any answer is removed, so that the profile doesn't show it. */
export function withAnswer(state: SignupState, key: string, answer: NonNullable<SignupAnswers[string]>): SignupState {
  const customFields = { ...state.customFields, [key]: answer }
  const { type } = answer.question
  const isShared = Object.values(customFields).some((each) => each?.question.type === type && answerTexts(each?.value).length > 0)
  if (type === CustomFieldType.ProfileLocation && !isShared) return { ...state, customFields, location: null, country: '' }
  if (type === CustomFieldType.ProfileOrganization && !isShared) return { ...state, customFields, organization: null }
  return { ...state, customFields }
}
