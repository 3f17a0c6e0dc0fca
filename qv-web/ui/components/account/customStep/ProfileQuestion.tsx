import { useCurrentUser } from 'qv-core/client/currentUser'
import { CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, PencilIcon } from '../../../dsc/icons'
import { LocationPicker } from '../../../dsc/location/LocationPicker'
import { type LocationValue, toAddressInput } from '../../../dsc/location/locationValue'
import { ModalType } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { useAction } from '../../generic/useAction'
import { type Organization, OrganizationPicker } from '../../organization/OrganizationPicker'
import { answerTexts, INSERT_ID_PLACEHOLDER } from './answers'
import type { QuestionProps } from './questions'

/** Profile data that is entered before the account exists. */
export interface NewProfile {
  location: LocationValue | null
  country: string
  organization: Organization | null
}

/** Saves part of the profile: to the account if there is one, otherwise to the sign-up's state. */
function useProfile({ signupState, setSignupState }: ProfileQuestionProps) {
  const { currentUser } = useCurrentUser()
  const [updateUser] = useUpdateUserMutation()

  async function save(changes: Partial<NewProfile>) {
    if (!currentUser) return setSignupState?.(changes)
    const { organization, location, country } = changes
    await updateUser({
      variables: { _id: currentUser._id, country, location: location && toAddressInput(location), organization: organization?._id },
    })
  }
  return { userId: currentUser?._id ?? INSERT_ID_PLACEHOLDER, profile: currentUser?.profile ?? signupState, save }
}

interface ProfileQuestionProps extends Omit<QuestionProps, 'roles'> {
  signupState?: NewProfile
  setSignupState?(changes: Partial<NewProfile>): void
}

/** Asks whether the group may see a part of the profile, and asks for that part if it is missing. */
export function ProfileQuestion(props: ProfileQuestionProps) {
  const { question, value, onChange } = props
  const { t } = useTranslation()
  const { newModal } = useModal({ mobile: ModalType.Center })
  const { userId, profile, save } = useProfile(props)

  const [saveAndShare] = useAction(async (changes: Partial<NewProfile>) => {
    await save(changes)
    onChange([userId])
  })

  const isLocation = question.type === CustomFieldType.ProfileLocation
  const name = isLocation ? 'location' : 'organization'
  const currentValue = isLocation ? profile?.location?.formatted_address : profile?.organization?.name
  const picker: ReactNode = isLocation ? (
    // The search doesn't know every village. If the answer is required, its people couldn't join.
    <LocationPicker
      allowsAnyAddress
      onLocationSelect={(location) => saveAndShare({ location, country: location.country ?? profile?.country ?? '' })}
    />
  ) : (
    <OrganizationPicker onOrganizationSelect={(organization) => saveAndShare({ organization })} />
  )
  const pick = () => newModal(picker)

  return (
    <div className={`${name}-optimizer-field`}>
      <p className="field-label">
        {question.prompt || (isLocation ? t('common:location', 'Location') : t('common:organization', 'Organization'))}
        {question.required && ' *'}
      </p>
      {answerTexts(value).length > 0 ? (
        <div className="profile-question-shared">
          <button type="button" className="select-button" title={isLocation ? 'Edit Location' : 'Edit Organization'} onClick={pick}>
            <span>{currentValue}</span>
            <PencilIcon size={18} />
          </button>
          <IconButton label={`Stop sharing ${name}`} onClick={() => onChange([])}>
            <CloseIcon />
          </IconButton>
        </div>
      ) : (
        <>
          <Button variant="secondary" onClick={() => (currentValue ? onChange([userId]) : pick())}>
            Choose your {name}
          </Button>
          {currentValue && <p className="field-hint">{t('common:on_profile', 'On your profile: {{value}}', { value: currentValue })}</p>}
        </>
      )}
    </div>
  )
}
