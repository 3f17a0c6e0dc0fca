import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useListChildGroupsQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../../dsc/image/ImagesSelector'
import { RadioTags } from '../../../dsc/input/RadioTags'
import { TextField } from '../../../dsc/input/TextField'
import { ToggleButton } from '../../../dsc/input/ToggleButton'
import { useItemTitle } from '../../editing/EditScreenItem'
import { CountrySelect } from '../../generic/countries'
import { isEventGroup, isPublicGroup } from '../group'
import { type GroupText, settingsText } from '../groupText'
import { type GroupFields, mustStayPrivate } from './groupFields'
import { useGroupForm } from './useGroupForm'

// The inputs of the group editor. Each edits one field.

type PathOf<Value> = {
  [Path in keyof GroupFields]-?: NonNullable<GroupFields[Path]> extends Value ? Path : never
}[keyof GroupFields]

export type Text = (text: GroupText) => string

export function useSettingsText() {
  const { t } = useTranslation()
  return settingsText(t, isEventGroup(useGroupForm().group))
}

interface TextSettingProps {
  path: PathOf<string>
  placeholder: Text
  maxLength: number
  error?: string
}

export function TextSetting({ path, placeholder, maxLength, error }: TextSettingProps) {
  const text = useSettingsText()
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  return (
    <TextField
      name={path}
      rows={1}
      maxLength={maxLength}
      placeholder={`${placeholder(text)}...`}
      aria-label={placeholder(text)}
      error={error}
      value={getCurrentFieldValue(path) ?? ''}
      onChange={(value) => updateFieldValue(path, value)}
    />
  )
}

interface SwitchSettingProps {
  path: PathOf<boolean>
  /** The value until one is stored. */
  defaultValue?: boolean
}

export function SwitchSetting({ path, defaultValue = false }: SwitchSettingProps) {
  const { t } = useTranslation()
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  return (
    <ToggleButton
      name={path}
      aria-label={useItemTitle()}
      toggleValue={getCurrentFieldValue(path) ?? defaultValue}
      onOption={t('common:global.on_caps', 'ON')}
      offOption={t('common:global.off_caps', 'OFF')}
      handleToggle={(_event, isOn) => updateFieldValue(path, isOn)}
    />
  )
}

export function NameSetting() {
  const text = useSettingsText()
  const { isNameTooShort } = useGroupForm()
  const error = isNameTooShort ? text('name_too_short', 'Please enter a value with at least 4 characters') : undefined
  return <TextSetting path="name" placeholder={NAME} maxLength={30} error={error} />
}
export const NAME: Text = (text) => text('group_name', ['Group name', 'Event name'])

export function PicturesSetting() {
  const { canChange, getCurrentFieldValue, updateFieldValue } = useGroupForm()
  return (
    <ImagesSelector
      hasInitials
      title={getCurrentFieldValue('name')}
      coverImage={getCurrentFieldValue('coverPhoto')}
      thumbImage={getCurrentFieldValue('picture')}
      coverTarget={canChange('coverPhoto') && 'coverPhoto'}
      thumbTarget={canChange('picture') && 'picture'}
      handleUpdateState={(chosen) => {
        for (const [path, url] of Object.entries(chosen)) updateFieldValue(path as 'coverPhoto' | 'picture', url)
      }}
    />
  )
}

const NO_COUNTRY = '-none-'

export function CountrySetting() {
  const text = useSettingsText()
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const country = getCurrentFieldValue('country') || NO_COUNTRY
  return (
    <CountrySelect
      name="country"
      aria-label={text('country_title', 'Country')}
      value={country}
      handleChange={({ target }) => updateFieldValue('country', target.value === NO_COUNTRY ? '' : target.value)}
    />
  )
}

const LEVELS = [
  { value: ViewPermission.Public, key: 'public', english: 'Public' },
  { value: ViewPermission.Private, key: 'private', english: 'Private' },
  { value: ViewPermission.Secret, key: 'secret', english: 'Secret' },
]

export function VisibilitySetting() {
  const { t } = useTranslation()
  const text = useSettingsText()
  const { group, getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const level = getCurrentFieldValue('settings.protectionLevel')
  function choose(chosen: ViewPermission | null) {
    updateFieldValue('settings.protectionLevel', chosen)
    // By default, a private group requires approval.
    if (chosen !== level) updateFieldValue('settings.approvalRequired', chosen === ViewPermission.Private)
  }
  return (
    <>
      <div className="chosen-records">
        <RadioTags
          target="settings.protectionLevel"
          options={LEVELS.map(({ value, key, english }) => ({ value, text: t(`common:global.adjectives.${key}`, english) }))}
          selected={level}
          handleRadio={(_target, chosen) => choose(chosen)}
        />
      </div>
      {level === ViewPermission.Public && mustStayPrivate(group) && (
        <p className="setting-note">Note: Delete group subscription in order to change visibility to Public</p>
      )}
      {level === ViewPermission.Public && group.settings?.protectionLevel !== level && (
        <p className="setting-note">{text('made_public', 'Everyone will be able to read what members have written here so far.')}</p>
      )}
      {level !== ViewPermission.Public && isPublicGroup(group) && <StillPublicNote groupId={group._id} />}
    </>
  )
}

/** Warns that public subgroups and events stay public when the group itself no longer is. They could reveal where its members meet. */
function StillPublicNote({ groupId }: { groupId: string }) {
  const text = useSettingsText()
  const { data } = useListChildGroupsQuery({ variables: { _id: groupId, includeGrandChildren: true } })
  const names = data?.groupById?.childGroups?.results?.filter(isPublicGroup).map(({ profile }) => profile?.full_name)
  if (!names?.length) return null
  return (
    <p role="status" className="setting-note">
      {text('still_public', 'These groups and events stay public until you change them as well: {{names}}', { names: names.join(', ') })}
    </p>
  )
}

const LIBRARY_NAME = 'common:imports.qvWeb.ui.components.group.groupDashboard.subscriptions'

/** The group's own name for its library, stored among the group's custom texts. */
export function LibraryNameSetting() {
  const { t } = useTranslation()
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const customTexts = getCurrentFieldValue('whitelabelVerbage') ?? []
  const placeholder = t(LIBRARY_NAME, 'Library')
  return (
    <TextField
      name="whitelabelVerbage"
      rows={1}
      maxLength={30}
      placeholder={`${placeholder}...`}
      aria-label={placeholder}
      value={customTexts.find(({ _id }) => _id === LIBRARY_NAME)?.plainText ?? ''}
      onChange={(plainText) =>
        updateFieldValue('whitelabelVerbage', [...customTexts.filter(({ _id }) => _id !== LIBRARY_NAME), { _id: LIBRARY_NAME, plainText }])
      }
    />
  )
}
