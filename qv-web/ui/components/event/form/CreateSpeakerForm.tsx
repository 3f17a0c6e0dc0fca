import { useCreateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { getDefaultProfileImage } from '../../../dsc/image/defaultImages'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { ImageUpload } from '../../../dsc/upload/ImageUpload'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import { useAction } from '../../generic/useAction'
import type { NewSpeaker, Speaker } from '../speaker'

const MAX_BIO_LENGTH = 100
const MAX_FIELD_LENGTH = 50
const EMPTY: NewSpeaker = { username: '', email: '', bio: '', picture: '' }

interface CreateSpeakerFormProps {
  draft?: NewSpeaker
  /** Called with the entered data until the speaker is added, or with undefined if the form is empty. */
  onDraftChange(draft?: NewSpeaker): void
  afterSubmit(speaker: Speaker): void
  handleCancel(): void
}

/** Creates an account for a speaker who doesn't have one. */
export function CreateSpeakerForm({ draft = EMPTY, onDraftChange, afterSubmit, handleCancel }: CreateSpeakerFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.events.speakers' })
  const [state, setState] = useState(draft)
  const [thumb, setThumb] = useState<ImageUploadState>({ image: draft.picture })
  const [errors, setErrors] = useState<{ username?: string; email?: string }>({})
  const [createUser] = useCreateUserMutation({ fetchPolicy: 'no-cache' })
  const { username, email, bio } = state
  const reportDraft = useEffectEvent(onDraftChange)
  useEffect(() => {
    const entered = { ...state, picture: thumb.loading ? '' : thumb.image }
    reportDraft(Object.values(entered).some(Boolean) || thumb.loading ? entered : undefined)
    return () => reportDraft()
  }, [state, thumb])

  const [create, { isRunning, error }] = useAction(
    async () => {
      const [firstName, ...lastNames] = username.trim().split(/\s+/)
      const profile = { vs: '1.0.0', picture: thumb.image, bio, firstName, lastName: lastNames.join(' ') }
      const { data } = await createUser({ variables: { input: { username, profile, membership: {}, email: email.trim().toLowerCase() } } })
      const user = data!.createUser!
      afterSubmit({
        _id: user._id ?? '',
        // The server turns the username into a slug, so keep what was typed.
        name: username.trim(),
        bio: user.bio ?? '',
        profileThumb: { image: user.picture ?? '' },
      })
      setState(EMPTY)
      setThumb({ image: '' })
    },
    { showsError: true },
  )
  const findError = (text: string, isValid: boolean, invalidMessage: string) => {
    if (!isValid) return invalidMessage
    return text.length > MAX_FIELD_LENGTH ? t('too_long', 'Please enter no more than 50 characters') : undefined
  }
  function checkAndCreate() {
    const newErrors = {
      username: findError(username, username.trim() !== '', t('name_missing', 'Please enter a name')),
      email: findError(email, EMAIL_REGEX.test(email.trim().toLowerCase()), t('email_missing', 'Please enter an email')),
    }
    setErrors(newErrors)
    if (!newErrors.username && !newErrors.email) create()
  }
  const fields = [
    { name: 'username', label: t('full_name', 'Full Name'), required: true, helperText: errors.username },
    { name: 'email', label: t('email', 'Email'), required: true, type: 'email', helperText: errors.email },
    { name: 'bio', label: t('short_bio', 'Short Bio'), multiline: true, maxLength: MAX_BIO_LENGTH },
  ] as const
  return (
    <section className="create-speaker">
      <h4>{t('create_title', 'Create Speaker')}</h4>
      <ImageUpload
        className="small-circle-thumb-upload"
        loaderSize={100}
        state={{ ...thumb, image: thumb.image || getDefaultProfileImage() }}
        setState={setThumb}
      />
      {fields.map(({ name, ...field }) => (
        <FilledTextField
          key={name}
          {...field}
          error={'helperText' in field && Boolean(field.helperText)}
          value={state[name]}
          onChange={(text) => setState({ ...state, [name]: text })}
        />
      ))}
      {error && <p role="alert">{error}</p>}
      <div className="event-form-pair">
        <Button variant="secondary" onClick={handleCancel}>
          {t('cancel', 'Cancel')}
        </Button>
        <Button disabled={Boolean(thumb.loading)} loading={isRunning} onClick={checkAndCreate}>
          {t('add_user', 'Add User')}
        </Button>
      </div>
    </section>
  )
}
