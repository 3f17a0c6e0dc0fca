import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useId, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { IncrementStepper } from '../../dsc/input/IncrementStepper'
import { ModalSelect } from '../../dsc/select/ModalSelect'
import { GROUP_BLOCKS } from '../card/bodies/groupBlocks'
import { GroupCardSubtype } from '../event/eventTypes'
import { useFailureToast } from '../generic/useFailureToast'
import './CreateDynamicCardForm.css'
import type { CreateFormProps } from './createFormProps'

const SUBTYPES = Object.values(GroupCardSubtype)

/** A card that always shows what its group has at the moment. */
export default function CreateDynamicCardForm({ chapter, groupId = '', submit, isSending }: CreateFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.composer.CreateDynamicCardForm' })
  const orderId = useId()
  const sayFailure = useFailureToast()
  const [updateCard] = useUpdateCardMutation()
  const [subtype, setSubtype] = useState<(typeof SUBTYPES)[number]>(GroupCardSubtype.GroupInfoCard)
  const [rankOrder, setRankOrder] = useState<number | false>(false)
  const Block = GROUP_BLOCKS[subtype]

  async function save() {
    const card = await submit({ subtype, body: '' })
    // A card that is still to be made can't be given a place.
    if (card && rankOrder !== false) updateCard({ variables: { cardID: card._id, rankOrder } }).catch(sayFailure)
  }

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
      {chapter?.loggedInUserCanEdit && (
        <div>
          <label className="field-label" htmlFor={orderId}>
            {t('display_order', 'Place in the order')}
          </label>
          <IncrementStepper id={orderId} value={rankOrder} onChange={setRankOrder} />
        </div>
      )}
      <Button className="create-form-submit" disabled={!Block} loading={isSending} onClick={save}>
        {t('save', 'Save')}
      </Button>
    </>
  )
}
