import { compact } from 'qv-core/utilities/objects'
import { type Answers, type AnswerValue, fieldKey, type Question } from './answers'
import './CustomStep.css'
import { type NewProfile, ProfileQuestion } from './ProfileQuestion'
import { type CustomRole, PROFILE_TYPES, QUESTIONS } from './questions'

interface CustomStepProps {
  state: Answers
  signupChunk: readonly (Question | null)[]
  handleCustomChange(key: string, value: AnswerValue, type: Question['type']): void
  /** The library whose custom roles are the options of a "choose role" question. */
  library?: { library_settings?: { customRoles?: CustomRole[] | null } | null } | null
  /** Also asks for the location and the organization. */
  showPersonalInformation?: boolean
  /** The profile data entered so far, if the account doesn't exist yet. */
  signupState?: NewProfile
  setSignupState?(changes: Partial<NewProfile>): void
}

/** A page of sign-up questions. The caller holds the answers. */
export function CustomStep(props: CustomStepProps) {
  const { state, signupChunk, handleCustomChange, library, showPersonalInformation, signupState, setSignupState } = props
  const questions = compact(signupChunk)
  // Several groups may ask for the same part of the profile.
  const personal = showPersonalInformation ? PROFILE_TYPES.flatMap((type) => questions.filter((question) => question.type === type)) : []

  const propsFor = (question: Question) => {
    const key = fieldKey(question)
    return { question, value: state[key]?.value, onChange: (value: AnswerValue) => handleCustomChange(key, value, question.type) }
  }
  return (
    <div className="custom-step">
      {personal.map((question) => (
        <ProfileQuestion
          key={question.type + fieldKey(question)}
          {...propsFor(question)}
          signupState={signupState}
          setSignupState={setSignupState}
        />
      ))}
      {questions.map((question) => {
        const Input = question.type && QUESTIONS[question.type]
        return Input && <Input key={fieldKey(question)} {...propsFor(question)} roles={library?.library_settings?.customRoles ?? []} />
      })}
    </div>
  )
}
