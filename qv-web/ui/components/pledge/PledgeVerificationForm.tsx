import { useCurrentUser } from 'qv-core/client/currentUser'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useUpdateTaskActivityMutation } from 'qv-core/graphql/card/generated/mutations'
import { RecruitType } from 'qv-core/graphql/generated/schemaTypes'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CountedTextArea } from '../../dsc/input/CountedTextArea'
import '../../dsc/input/field.css'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import PhoneInput from '../account/phone/PhoneInput'
import { CountrySelect } from '../generic/countries'
import { useChange } from '../generic/useChange'
import { getRecruitTemplates, isRecruitComplete, type Recruit, toRecruit, toVerifier } from './recruit'
import { type ReportedTask, usePledgeReport } from './usePledgeReport'
import { usePledgeText, type Wording } from './usePledgeText'

/** A task is done when somebody was won over. */
export function AddRecruitForm(task: ReportedTask) {
  const { closeModal } = useModal()
  const { currentUser } = useCurrentUser()
  const [report, { isRunning }] = usePledgeReport(task, closeModal)
  function submit(recruit: Recruit) {
    const { enrollEmailTemplateOverride } = getRecruitTemplates(recruit)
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
  const [submit, { isRunning }] = useChange(async (recruit: Recruit) => {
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

/** Who was won over, and how he can be reached. */
function PledgeVerificationForm({ initial, editMode, submit, isSending, wording }: PledgeVerificationFormProps) {
  const { t } = useTranslation()
  const text = usePledgeText(wording)
  const [recruit, setRecruit] = useState(initial)
  const set = (change: Partial<Recruit>) => setRecruit((before) => ({ ...before, ...change }))
  return (
    <CenterModalHeaderFooter
      className="pledge-verification"
      title={editMode ? text('edit_verification_title', 'Change the details') : text('verification_title', 'Whom have you reached?')}
      buttonText={text('verification_submit', 'Send')}
      buttonDisabled={isSending || !isRecruitComplete(recruit)}
      onClick={() => submit(recruit)}
    >
      <Question title={`${text('verification_question_name', 'What is the name?')} *`}>
        <input
          className="text-field"
          name="name"
          maxLength={256}
          value={recruit.name}
          onChange={({ target }) => set({ name: target.value })}
          placeholder={t('common:global.form.name', 'Name')}
        />
      </Question>
      <Question title={text('verification_question_email', 'What is the e-mail address?')}>
        <input
          className="text-field"
          type="email"
          name="email"
          maxLength={256}
          value={recruit.email}
          onChange={({ target }) => set({ email: target.value })}
          placeholder={t('common:global.form.email.title', 'Email')}
        />
      </Question>
      <PhoneInput
        label={text('verification_question_phone', 'What is the phone number?')}
        value={recruit.phone}
        onChange={(phone) => set({ phone })}
      />
      <Question title={`${text('verification_question_country', 'In which country?')} *`}>
        <CountrySelect
          className="text-field"
          id="country"
          name="country"
          value={recruit.country || '-none-'}
          handleChange={({ target }) => set({ country: target.value })}
        />
      </Question>
      <Question title={`${text('new_recruit', 'Is this a new member?')} *`}>
        <select
          className="text-field"
          name="recruit-type-select"
          value={recruit.recruitType}
          onChange={({ target }) => set({ recruitType: target.value as Recruit['recruitType'] })}
        >
          <option value="">{text('recruit_question.select', 'Please choose')}</option>
          <option value={RecruitType.Existing}>{text('recruit_question.existing', 'Was a member before')}</option>
          <option value={RecruitType.New}>{text('recruit_question.new', 'Is a new member')}</option>
          <option value={RecruitType.Potential}>{text('recruit_question.potential', 'May become a member')}</option>
        </select>
      </Question>
      <Question title={text('verification_additional_notes', 'What else is there to say?')}>
        <CountedTextArea
          name="note"
          maxCharacter={2000}
          minHeight={130}
          value={recruit.note}
          handleChange={({ target }) => set({ note: target.value })}
          placeholder={t('common:global.form.addition_notes', 'Notes')}
        />
      </Question>
      <strong>* {text('recruit_question.required', 'Needed')}</strong>
      {!isRecruitComplete(recruit) && <p>{text('recruit_question.tooltip', 'Answer these questions, then you can send it')}</p>}
    </CenterModalHeaderFooter>
  )
}

const Question = ({ title, children }: { title: string; children: ReactNode }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: it stands around its field
  <label className="field-label">
    <span className="field-title">{title}</span>
    {children}
  </label>
)
