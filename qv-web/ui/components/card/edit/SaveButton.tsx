import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { useCardEdit } from './useCardEdit'

/** Stands where a form ends. */
export function SaveButton() {
  const { t } = useTranslation()
  const { handleSubmit, isSaving } = useCardEdit()
  return (
    <Button className="edit-screen-save" loading={isSaving} onClick={handleSubmit}>
      {t('common:global.verbs.save', 'Save')}
    </Button>
  )
}
