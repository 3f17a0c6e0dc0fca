import { useCurrentUser } from 'qv-core/client/currentUser'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../../dsc/image/ImagesSelector'
import { CountedTextArea } from '../../../dsc/input/CountedTextArea'
import { CountedTextInput } from '../../../dsc/input/CountedTextInput'
import { RadioTags } from '../../../dsc/input/RadioTags'
import { LocationPicker } from '../../../dsc/location/LocationPicker'
import { toAddressInput } from '../../../dsc/location/locationValue'
import { LanguageChoice } from '../../account/LanguageChoice'
import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { COUNTRY_NAMES, CountryFlag } from '../../generic/countries'
import { offeredLanguages } from '../../generic/languages'
import { useAction } from '../../generic/useAction'
import { OrganizationPicker } from '../../organization/OrganizationPicker'
import { PickedValue } from './PickedValue'
import { SaveProfileButton } from './SaveProfileButton'
import type { ProfileForm } from './useProfileForm'

const LENGTHS = { short_bio: 100, full_bio: 470, website: 150 }

/** Edits what others see of the profile, and the language. */
export function ProfileInfo({ form }: { form: ProfileForm }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.darkForms.profileInfo' })
  const { t: translate } = useTranslation()
  const { values, change } = form
  const { full_name, picture, coverPhoto, short_bio, full_bio, website, protectionLevel } = values

  return (
    <>
      <EditScreenSheet>
        <EditScreenItem title={t('thumbnail_and_cover', 'Picture and cover')}>
          <ImagesSelector
            hasInitials
            title={full_name}
            coverImage={coverPhoto}
            coverTarget="coverPhoto"
            thumbImage={picture}
            thumbTarget="picture"
            handleUpdateState={change}
          />
        </EditScreenItem>
        <EditScreenItem title={t('short_bio.title', 'In one line')}>
          <div>
            <CountedTextInput
              name="short_bio"
              placeHolder={t('short_bio.placeholder', 'What people should know first')}
              value={short_bio ?? ''}
              maxLength={LENGTHS.short_bio}
              maxCharacter={LENGTHS.short_bio}
              showCount
              handleChange={({ target }) => change({ short_bio: target.value })}
            />
          </div>
        </EditScreenItem>
        <EditScreenItem title={t('full_bio.title', 'About you')}>
          <CountedTextArea
            name="full_bio"
            placeholder={t('full_bio.placeholder', 'What people can ask you about')}
            value={full_bio ?? ''}
            maxCharacter={LENGTHS.full_bio}
            handleChange={({ target }) => change({ full_bio: target.value })}
          />
        </EditScreenItem>
        <EditScreenItem title={t('website.title', 'Website')}>
          <div>
            <CountedTextInput
              name="website"
              placeHolder={t('website.placeholder', 'www.example.org')}
              value={website ?? ''}
              maxLength={LENGTHS.website}
              maxCharacter={LENGTHS.website}
              showCount
              handleChange={({ target }) => change({ website: target.value })}
            />
          </div>
        </EditScreenItem>
      </EditScreenSheet>
      <EditScreenSheet>
        <EditScreenItem title={t('visibility', 'Who may see your profile?')}>
          <div>
            <RadioTags
              target="protectionLevel"
              options={[
                { value: ViewPermission.Public, text: translate('common:global.adjectives.public', 'Public') },
                { value: ViewPermission.Private, text: translate('common:global.adjectives.private', 'Private') },
              ]}
              selected={protectionLevel ?? ViewPermission.Public}
              handleRadio={(_, level) => change({ protectionLevel: level })}
            />
          </div>
        </EditScreenItem>
        <OrganizationItem form={form} />
        <LocationItem form={form} />
        {offeredLanguages().length > 0 && <LanguageItem form={form} />}
      </EditScreenSheet>
      <SaveProfileButton form={form} />
    </>
  )
}

const OrganizationItem = ({ form: { values, change } }: { form: ProfileForm }) => (
  <EditScreenItem title="Select Organization">
    <PickedValue
      prompt="Select Organization..."
      text={values.organization?.name}
      picker={<OrganizationPicker onOrganizationSelect={(organization) => change({ organization })} />}
      onClear={() => change({ organization: null })}
    />
  </EditScreenItem>
)

function LocationItem({ form: { values, change } }: { form: ProfileForm }) {
  const { location, country } = values
  const code = location?.country ?? country
  return (
    <EditScreenItem title="Select Location">
      <PickedValue
        prompt="Select Location..."
        text={location?.formatted_address || COUNTRY_NAMES[country ?? '']}
        icon={<CountryFlag countryCode={code} customClass="picked-value-flag" />}
        picker={
          <LocationPicker
            allowsAnyAddress
            onLocationSelect={(place) => change({ location: toAddressInput(place), country: place.country ?? country })}
          />
        }
        onClear={() => change({ location: null, country: null })}
      />
    </EditScreenItem>
  )
}

/** Saved at once, because the interface has already changed its language. */
function LanguageItem({ form: { user } }: { form: ProfileForm }) {
  const { t } = useTranslation()
  const { refetchCurrentUser } = useCurrentUser()
  const [updateUser] = useUpdateUserMutation()
  const [saveLanguage] = useAction((language: string) => updateUser({ variables: { _id: user._id, language } }).then(refetchCurrentUser))
  return (
    <EditScreenItem title={t('common:languages.names.-none-', 'Language')}>
      <LanguageChoice language={user.profile?.language ?? '-none-'} onChange={saveLanguage} />
    </EditScreenItem>
  )
}
