import type { CustomFieldComparator, CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'

interface FieldMatching {
  choices: { value: CustomFieldComparator; text: string }[]
  default: CustomFieldComparator
}

const none: FieldMatching['choices'][number] = { value: 'NONE', text: 'Do Not Match With This Field' }

const text: FieldMatching = { choices: [{ value: 'MULTI_AND_POS', text: 'Match With This Field' }, none], default: 'NONE' }

const choice: FieldMatching = {
  choices: [
    { value: 'MULTI_AND_POS', text: 'Sum of Matches, more is better' },
    { value: 'MULTI_OR_POS', text: 'Any Match, more is same' },
    none,
  ],
  default: 'MULTI_AND_POS',
}

/** How members can be matched by their answers to a sign-up question, by type of question. */
export const FIELD_MATCHING_OPTIONS: Record<CustomFieldType, FieldMatching> = {
  shortanswer: text,
  paragraph: text,
  consent_box: text,
  numberslider: text,
  uploadFile: text,
  dropdown: choice,
  choose_role: choice,
  profile_organization: choice,
  profile_location: {
    choices: [
      { value: 'PROXIMITY_NEAR', text: 'Match users that are closer together' },
      { value: 'PROXIMITY_FAR', text: 'Match users that are futher apart' },
    ],
    default: 'PROXIMITY_NEAR',
  },
}
