import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { ChildFeatureSet, childAllowed } from '../../account/childFeatures'
import { DarkAdminHeader } from '../../editing/DarkAdminHeader'
import { EditScreenTabs } from '../../editing/EditScreenTabs'
import { FormDraft } from '../../editing/FormDraft'
import './DarkUpdateProfile.css'
import { OrderHistory } from '../../commerce/screens'
import { ProfileAccount } from './ProfileAccount'
import { ProfileInfo } from './ProfileInfo'
import { useProfileForm } from './useProfileForm'

interface DarkUpdateProfileProps {
  closeModalHandler(): void
}

/** Edits the user's own profile and account. */
export default function DarkUpdateProfile(props: DarkUpdateProfileProps) {
  const { currentUser } = useCurrentUser()
  return (
    currentUser && (
      <FormDraft type="edit" draftKey={currentUser._id}>
        <ProfileEditor {...props} user={currentUser} />
      </FormDraft>
    )
  )
}

function ProfileEditor({ user, closeModalHandler }: DarkUpdateProfileProps & { user: CurrentUser }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.darkUpdateProfile' })
  const form = useProfileForm(user, closeModalHandler)
  const leave = useConfirmBeforeClosing(
    form.isChanged ? t('confirm_close', 'You have unsaved changes. Close without saving them?') : undefined,
  )
  const tabs = [
    { id: 'Info', label: t('tabs.info', 'Info'), render: () => <ProfileInfo form={form} /> },
    { id: 'Account', label: t('tabs.account', 'Account'), render: () => <ProfileAccount form={form} /> },
    { id: 'Stripe', label: 'Purchases', render: () => <OrderHistory /> },
  ]
  return (
    <div className="edit-screen edit-page profile-editor">
      <DarkAdminHeader
        inputTarget="full_name"
        inputValue={form.values.full_name}
        handleChange={({ target }) => form.change({ full_name: target.value })}
        disabled={user.isAnonymous || !childAllowed(user, ChildFeatureSet.DisplayName)}
        handleClose={leave ?? closeModalHandler}
        handleSubmit={form.save}
        disableSubmit={Boolean(form.emailProblem)}
        isSaving={form.isSaving}
        error={form.password.hasInput ? form.password.problemAbove : undefined}
      />
      <EditScreenTabs defaultTab="Info" tabs={tabs} />
    </div>
  )
}
