import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { TrashIcon } from '../../../dsc/icons'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { isDraftGroup } from '../group'
import { useDeleteGroup } from '../useDeleteGroup'
import { GENERAL_SHEETS, type GeneralField } from './generalFields'
import { type Text, useSettingsText } from './settingInputs'
import './UpdateGroupForm.css'
import { useGroupForm } from './useGroupForm'

/** The "General" tab: all settings of a group except its questions and surveys. */
export function UpdateGroupForm() {
  const { t } = useTranslation()
  const { group, canChange } = useGroupForm()
  const deleteGroup = useDeleteGroup(group)
  return (
    <>
      <PublishBanner />
      {Object.entries(GENERAL_SHEETS).map(([name, fields]) => (
        <Sheet key={name} fields={fields} />
      ))}
      {canChange('settings') && (
        <Button variant="danger" icon={<TrashIcon />} className="group-deletion" onClick={() => deleteGroup()}>
          {t('common:global.verbs.delete', 'Delete')}&nbsp;{group.profile?.full_name}
        </Button>
      )}
    </>
  )
}

function Sheet({ fields }: { fields: readonly GeneralField[] }) {
  const text = useSettingsText()
  const form = useGroupForm()
  const resolveText = (value: Text | string | undefined) => (typeof value === 'function' ? value(text) : value)
  return (
    <EditScreenSheet>
      {fields
        .filter(({ fields, isAvailable }) => fields.some(form.canChange) && (!isAvailable || isAvailable(form)))
        .map(({ title, subtitle, isShort, input }) => (
          <EditScreenItem key={resolveText(title)} title={resolveText(title)} subtitle={resolveText(subtitle)} isShort={isShort}>
            {input}
          </EditScreenItem>
        ))}
    </EditScreenSheet>
  )
}

/** Explains that the group can't be found yet, and how to publish it. */
function PublishBanner() {
  const { t } = useTranslation()
  const text = useSettingsText()
  const { group, getCurrentFieldValue, handleSubmit, isSaving } = useGroupForm()
  if (!isDraftGroup(group)) return null
  if (getCurrentFieldValue('settings.protectionLevel') === ViewPermission.Secret)
    return (
      <aside className="publish-banner">
        <p>
          <b>{t('common:global.verbs.draft', 'Draft')}</b> • {text('set_privacy', 'Choose a visibility to publish it.')}
        </p>
      </aside>
    )
  return (
    <aside className="publish-banner staged">
      <b>{text('staged', 'Ready to be published')}</b>
      <Button size="small" loading={isSaving} onClick={handleSubmit}>
        {t('common:global.verbs.save', 'Save')} &amp; {t('common:global.verbs.publish', 'Publish')}
      </Button>
    </aside>
  )
}
