import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { RadioTags } from '../../../../dsc/input/RadioTags'
import type { EditField, Text } from '../../../editing/EditFields'
import { ChoiceInput, PicturesInput, SwitchInput, TextInput } from '../../../editing/inputs'
import { useCardValues } from '../../../editing/useCardValues'
import { getAllowedChoices } from '../../cardPermissions'
import { formText, postText } from '../texts'
import { useCardEdit } from '../useCardEdit'
import { REFERENCES } from './choices'

// The fields of the forms for shelves and books.

const pictures = (title: Text): EditField => ({ title, permissions: ['mediaThumb', 'mediaIcon'], input: <PicturesInput /> })

const headline = (placeholder: Text): EditField => ({
  title: (t) => t('common:global.nouns.headline', 'Headline'),
  permissions: ['body'],
  input: <TextInput field="body" maxLength={30} placeholder={placeholder} />,
})

const description = (title: Text, placeholder: Text): EditField => ({
  title,
  permissions: ['description'],
  input: <TextInput field="description" maxLength={470} placeholder={placeholder} />,
})

const reference = (title: Text, subtitle: Text): EditField => ({
  title,
  subtitle,
  permissions: ['displayReference'],
  input: <ChoiceInput field="displayReference" choices={REFERENCES} keepSelectedInOptions />,
})

export const BOOK_INFO = [
  headline(formText('bookInfo.edit_screen.body.text_area.placeholder')),
  pictures(formText('bookInfo.edit_screen.thumbnail.title')),
  description(formText('bookInfo.edit_screen.description.title'), formText('bookInfo.edit_screen.description.text_area.placeholder')),
]

export const BOOK_ADVANCED = [reference(formText('bookInfo.edit_screen.display.title'), formText('bookInfo.edit_screen.display.subtitle'))]

export const SHELF_INFO = [
  headline(formText('shelfInfo.more_details')),
  pictures(formText('thumbnail_and_cover')),
  description(formText('description'), formText('shelfInfo.short_summary')),
  reference(formText('shelfInfo.default_ref_header'), formText('shelfInfo.select_what_displays')),
]

const LEVELS = [ViewPermission.Public, ViewPermission.Private, ViewPermission.Secret].map((value) => ({ value }))

const ROLES = [
  { value: 'admin', text: () => 'Admin' },
  { value: 'view', text: () => 'Member' },
]

/** Preselected when a collection becomes secret, because without a role all members of the group could read it. */
const ONLY_ADMINS = ['admin']

function VisibilityInput() {
  const { t } = useTranslation()
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  const permission = getFeatureConstraintsForField('protectionLevel')
  const { card } = useCardEdit()
  const level = state.protectionLevel
  const isOwn = LEVELS.some(({ value }) => value === level)
  function choose(protectionLevel: ViewPermission | null) {
    // If "Admin" is only preselected, the user hasn't chosen a role.
    const roles = state.accessRoleWhitelist === ONLY_ADMINS ? [] : state.accessRoleWhitelist
    const isForAdmins = card.type === 'book' && protectionLevel === ViewPermission.Secret && !roles?.length
    handleUpdateState({ protectionLevel, accessRoleWhitelist: isForAdmins ? ONLY_ADMINS : roles })
  }
  return (
    <>
      {permission && (
        <div>
          <RadioTags
            target="protectionLevel"
            options={getAllowedChoices(LEVELS, permission).map(({ value }) => ({ value, text: t(`common:global.adjectives.${value}`) }))}
            // If the card has no level of its own, show the one that it inherits.
            selected={isOwn ? level : card.currentViewPermissions?.level}
            handleRadio={(_target, chosen) => choose(chosen)}
          />
        </div>
      )}
      {(level === ViewPermission.Private || level === ViewPermission.Secret) && (
        <ChoiceInput field="accessRoleWhitelist" choices={ROLES} isSingle />
      )}
    </>
  )
}

const settingsOf = (name: string): EditField[] => [
  {
    title: formText('visibility'),
    subtitle: () =>
      [
        `Select who can see this ${name}.`,
        '**Public**: Anyone with access can see.',
        '**Private**: Anyone with the whitelisted Group role can see.',
        `**Secret**: Anyone with the whitelisted ${name} role can see.`,
      ].join('\n'),
    permissions: ['accessRoleWhitelist', 'protectionLevel'],
    input: <VisibilityInput />,
  },
  {
    title: postText('display_in_newsfeed'),
    permissions: ['displayInNewsfeed'],
    isShort: true,
    input: <SwitchInput field="displayInNewsfeed" isQuestion defaultValue />,
  },
]

export const BOOK_SETTINGS: EditField[] = [
  ...settingsOf('Collection'),
  { title: () => 'Vertical Scrolling', isShort: true, input: <SwitchInput field="verticalScrolling" isQuestion /> },
]
export const SHELF_SETTINGS = settingsOf('Resource Library')
