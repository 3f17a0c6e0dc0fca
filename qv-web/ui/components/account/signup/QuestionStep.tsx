import { fieldKey } from '../customStep/answers'
import { CustomStep } from '../customStep/CustomStep'
import { FieldErrorMessage } from '../FieldErrorMessage'
import type { QuestionPage } from './questionPages'
import { SignupGroup } from './SignupGroup'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'

/** A page of the questions that the group, a parent group or the library asks new members. */
export function QuestionStep({ page, ...step }: StepProps & { page: QuestionPage }) {
  const { wizard, inputs } = step
  const { membershipGroup, library } = inputs
  const { registrationTitle, registrationDescription } = membershipGroup?.settings ?? {}
  const title = page.isGroupQuestionStep ? 'Group Questions' : 'Optimization Questions'
  return (
    <>
      <StepHeader {...step} title={registrationTitle || title} />
      {registrationDescription && <p>{registrationDescription}</p>}
      {page.isGroupQuestionStep && <SignupGroup group={membershipGroup} />}
      {wizard.errorMessage.customFields && <FieldErrorMessage error={wizard.errorMessage.customFields} />}
      <CustomStep
        state={wizard.state.customFields}
        signupChunk={page.questions}
        library={library}
        showPersonalInformation
        signupState={wizard.state}
        setSignupState={wizard.change}
        handleCustomChange={(key, value) => wizard.answer(key, value, page.questions.find((question) => fieldKey(question) === key)!)}
      />
    </>
  )
}
