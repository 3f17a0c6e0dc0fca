import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { GROUP_BLOCKS } from '../../card/bodies/groupBlocks'
import { useDraftState } from '../../editing/FormDraft'
import { GroupCardSubtype } from '../../event/eventTypes'
import './CreateDynamicCardForm.css'
import type { NewPostFormProps } from './newPostFormProps'
import { useCardPosition } from './useCardPosition'

const SUBTYPES = Object.values(GroupCardSubtype)

/** Creates a card that always shows the current data of its group. */
export default function CreateDynamicCardForm({ chapter, groupId = '', submit, isSending }: NewPostFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.composer.CreateDynamicCardForm' })
  const { positionField, submitAtPosition } = useCardPosition({ chapter, submit })
  const [subtype, setSubtype] = useDraftState<(typeof SUBTYPES)[number]>('subtype', GroupCardSubtype.GroupInfoCard)
  const Block = GROUP_BLOCKS[subtype]

  return (
    <>
      <h3>{t('title', 'Create Dynamic Card')}</h3>
      <p className="create-form-note">
        {t(
          'explanation',
          "A dynamic card can display certain types of information depending on the context. The current available types are 1) the group information type which will display either a group's event information if it is a event group or otherwise minimal group info 2) the shopping card which will display products if the event group has them.",
        )}
      </p>
      <ModalSelect
        prompt={t('select_type', 'Select Type')}
        value={subtype}
        options={SUBTYPES}
        onChange={(chosen) => setSubtype(chosen || GroupCardSubtype.GroupInfoCard)}
      />
      <section className="dynamic-card-preview">
        <b>{t('preview', 'Preview')}</b>
        {Block ? <Block groupId={groupId} /> : <p>{t('coming_soon', 'Currently this is not implemented yet - coming soon!')}</p>}
      </section>
      {positionField}
      <Button className="create-form-submit" disabled={!Block} loading={isSending} onClick={() => submitAtPosition({ subtype, body: '' })}>
        {t('save', 'Save')}
      </Button>
    </>
  )
}
