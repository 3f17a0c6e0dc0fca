import { useCurrentUser } from 'qv-core/client/currentUser'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useUpdateTaskActivityMutation } from 'qv-core/graphql/card/generated/mutations'
import { RecruitType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { CountedTextArea } from '../../dsc/input/CountedTextArea'
import { SelectField } from '../../dsc/input/SelectField'
import { TextField } from '../../dsc/input/TextField'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import PhoneInput from '../account/phone/PhoneInput'
import { useDraftState } from '../editing/FormDraft'
import { CountrySelect } from '../generic/countries'
import { useAction } from '../generic/useAction'
import { getRecruitTemplates, isRecruitComplete, type Recruit, toRecruit, toVerifier } from './recruit'
import { type ReportedTask, usePledgeReport } from './usePledgeReport'
import { usePledgeText, type Wording } from './usePledgeText'

/** Reports a task by naming a person whom the user has recruited. */
export function AddRecruitForm(task: ReportedTask) {
  const { closeModal } = useModal()
  const { currentUser } = useCurrentUser()
  const [report, { isRunning }] = usePledgeReport(task, closeModal)
  function submit(recruit: Recruit) {
    const { enrollEmailTemplateOverride } = getRecruitTemplates(recruit)
    // On a developer's machine, the recruit joins the active group. Elsewhere, the server chooses the group.
    const createAccountInGroup = APP_CONFIG.public.root_url?.includes('localhost') ? currentUser?.activeGroup?._id : undefined
    report({ verifier: { ...toVerifier(recruit), createAccountInGroup, enrollEmailTemplateOverride } })
  }
  return <PledgeVerificationForm initial={toRecruit()} submit={submit} isSending={isRunning} wording={task.card.whitelabelVerbage} />
}

interface EditRecruitFormProps {
  entry: { _id: string; verifier?: Parameters<typeof toRecruit>[0] }
  wording: Wording
}

export function EditRecruitForm({ entry, wording }: EditRecruitFormProps) {
  const { closeModal } = useModal()
  const [updateActivity] = useUpdateTaskActivityMutation()
  const [submit, { isRunning }] = useAction(async (recruit: Recruit) => {
    const verifier = toVerifier(recruit)
    await updateActivity({
      variables: { taskId: entry._id, ...verifier, email: verifier.email || null, ...getRecruitTemplates(recruit) },
    })
    closeModal()
  })
  return <PledgeVerificationForm editMode initial={toRecruit(entry.verifier)} submit={submit} isSending={isRunning} wording={wording} />
}

interface PledgeVerificationFormProps {
  initial: Recruit
  editMode?: boolean
  submit(recruit: Recruit): void
  isSending: boolean
  wording: Wording
}

/** The recruited person and their contact details. */
function PledgeVerificationForm({ initial, editMode, submit, isSending, wording }: PledgeVerificationFormProps) {
  const { t } = useTranslation()
  const text = usePledgeText(wording)
  const [recruit, setRecruit] = useDraftState('recruit', initial)
  const set = (change: Partial<Recruit>) => setRecruit((before) => ({ ...before, ...change }))
  return (
    <CenterModalHeaderFooter
      className="pledge-verification"
      title={editMode ? text('edit_verification_title', 'Change the details') : text('verification_title', 'Who did you reach?')}
      buttonText={text('verification_submit', 'Send')}
      buttonDisabled={isSending || !isRecruitComplete(recruit)}
      onClick={() => submit(recruit)}
    >
      <TextField
        label={`${text('verification_question_name', 'What is their name?')} *`}
        name="name"
        maxLength={256}
        value={recruit.name}
        onChange={(name) => set({ name })}
        placeholder={t('common:global.form.name', 'Name')}
      />
      <TextField
        label={text('verification_question_email', 'What is their email address?')}
        type="email"
        name="email"
        maxLength={256}
        value={recruit.email}
        onChange={(email) => set({ email })}
        placeholder={t('common:global.form.email.title', 'Email')}
      />
      <PhoneInput
        label={text('verification_question_phone', 'What is their phone number?')}
        value={recruit.phone}
        onChange={(phone) => set({ phone })}
        isOptional
      />
      <CountrySelect
        id="country"
        name="country"
        label={`${text('verification_question_country', 'Which country are they in?')} *`}
        value={recruit.country || '-none-'}
        handleChange={({ target }) => set({ country: target.value })}
      />
      <SelectField
        label={`${text('new_recruit', 'Is this a new member?')} *`}
        name="recruit-type-select"
        value={recruit.recruitType}
        onChange={(recruitType) => set({ recruitType: recruitType as Recruit['recruitType'] })}
      >
        <option value="">{text('recruit_question.select', 'Please choose')}</option>
        <option value={RecruitType.Existing}>{text('recruit_question.existing', 'Was a member before')}</option>
        <option value={RecruitType.New}>{text('recruit_question.new', 'Is a new member')}</option>
        <option value={RecruitType.Potential}>{text('recruit_question.potential', 'Might become a member')}</option>
      </SelectField>
      <CountedTextArea
        title={text('verification_additional_notes', 'Is there anything to add?')}
        name="note"
        maxCharacter={2000}
        minHeight={130}
        value={recruit.note}
        handleChange={({ target }) => set({ note: target.value })}
        placeholder={t('common:global.form.addition_notes', 'Notes')}
      />
      <strong>* {text('recruit_question.required', 'Needed')}</strong>
      {!isRecruitComplete(recruit) && <p>{text('recruit_question.tooltip', 'Answer these questions before you send it')}</p>}
    </CenterModalHeaderFooter>
  )
}
