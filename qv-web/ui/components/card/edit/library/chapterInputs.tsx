import { getOptionalPostTypes } from 'qv-core/config/brandedConfig'
import type { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { EditScreenSelectOne } from '../../../../dsc/select/EditScreenSelectOne'
import { EditScreenTagSelect } from '../../../../dsc/select/EditScreenTagSelect'
import { getOfferedLabel } from '../../../composer/postTypes'
import { useItemTitle } from '../../../editing/EditScreenItem'
import { ChoiceInput, SwitchInput } from '../../../editing/inputs'
import { useCardValues } from '../../../editing/useCardValues'
import { DEFAULT_POST_TYPES } from '../../cardKinds'
import { getAllowedChoices } from '../../cardPermissions'
import { formText } from '../texts'
import { useCardEdit } from '../useCardEdit'

/** Allows everybody to post, or only members with certain roles. */
export function PostingInput() {
  const { t } = useTranslation()
  const { card } = useCardEdit()
  const { state } = useCardValues()
  const roles = card.rolesAvailable?.length ? card.rolesAvailable : [{ url: 'admin', name: formText('admin')(t) }]
  return (
    <>
      <SwitchInput field="allowPostbox" />
      {!state.allowPostbox && (
        <ChoiceInput
          field="postboxRoleWhiteList"
          choices={roles.map(({ url, name }) => ({ value: url ?? '', text: () => name ?? '' }))}
          placeholder={formText('settings.posting.whitelist')}
        />
      )}
    </>
  )
}

/** Whether posts show their authors; null lets each author decide. */
const PRIVACY: { value: string; text: string; showsAuthors: boolean | null }[] = [
  { value: 'on', text: 'On', showsAuthors: false },
  { value: 'off', text: 'Off', showsAuthors: true },
  { value: 'user', text: 'User Select', showsAuthors: null },
]

export function AnonymousInput() {
  const { state, handleUpdateState } = useCardValues()
  const chosen = PRIVACY.find(({ showsAuthors }) => showsAuthors === (state.displaySocialHeaders ?? null))
  return (
    <EditScreenSelectOne
      target="displaySocialHeaders"
      title="post privacy selector"
      hideTitle
      options={PRIVACY}
      selected={chosen?.value}
      handleChange={({ target }) =>
        handleUpdateState({ displaySocialHeaders: PRIVACY.find(({ value }) => value === target.value)?.showsAuthors ?? null })
      }
    />
  )
}

/** All types are allowed until some are selected. Types that the deployment adds are always offered. */
export function PostTypesInput() {
  const { t } = useTranslation()
  const { state, getFeatureConstraintsForField, handleAddToList, handleRemoveFromList } = useCardValues()
  const extra = getOptionalPostTypes()
  const standard = getAllowedChoices(
    DEFAULT_POST_TYPES.map((value) => ({ value })),
    getFeatureConstraintsForField('postTypes'),
  )
  const offered = new Set([...standard.map(({ value }) => value), ...(extra ?? [])])
  const chosen = (state.postTypes ?? []) as CardPostType[]
  const everything = t('common:every_post_type', 'Everything. Select to allow only some...')
  return (
    <EditScreenTagSelect
      target="postTypes"
      label={useItemTitle()}
      options={[...offered].map((value) => ({ value, text: getOfferedLabel(value, t) }))}
      placeholder={chosen.length === 0 ? everything : undefined}
      selected={extra ? chosen : chosen.filter((type) => DEFAULT_POST_TYPES.includes(type))}
      handleAddToList={handleAddToList}
      handleRemoveFromList={handleRemoveFromList}
    />
  )
}
