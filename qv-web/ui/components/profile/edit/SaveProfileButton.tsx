import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import type { ProfileForm } from './useProfileForm'

/** Shown at the end of the tabs "Info" and "Account". */
export function SaveProfileButton({ form }: { form: ProfileForm }) {
  const { t } = useTranslation()
  return (
    <Button className="edit-screen-save" loading={form.isSaving} disabled={Boolean(form.emailProblem)} onClick={form.save}>
      {t('common:global.verbs.save', 'Save')}
    </Button>
  )
}
