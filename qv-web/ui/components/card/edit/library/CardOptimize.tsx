import type { UpdateCustomFieldsInput } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import type { AnswerValue } from '../../../account/customStep/answers'
import { CustomStep } from '../../../account/customStep/CustomStep'
import { EditScreenItem, EditScreenSheet } from '../../../editing/EditScreenItem'
import { useCardValues } from '../../../editing/useCardValues'
import { formText } from '../texts'
import { useCardEdit } from '../useCardEdit'

type Answers = NonNullable<UpdateCustomFieldsInput['values']>

/** Answers the library's questions for one of its cards. */
export function CardOptimize() {
  const { t } = useTranslation()
  const { card } = useCardEdit()
  const { state, handleUpdateState } = useCardValues()
  const library = card.rootLibrary
  const answers: Answers = state.customFields?.values ?? []

  function answer(id: string, value: AnswerValue) {
    const values = [...answers.filter((each) => each?.id !== id), { id, values: [value].flat() }]
    handleUpdateState({ customFields: { parentUrl: library?.url, values } })
  }
  return (
    <EditScreenSheet>
      <EditScreenItem title={formText('cardOptimize.custom_step_title')(t)} subtitle={formText('cardOptimize.custom_step_info')(t)}>
        <CustomStep
          library={library}
          signupChunk={library?.library_settings?.customSignupFields ?? []}
          state={Object.fromEntries(answers.map((each) => [each?.id ?? '', { value: (each?.values ?? []) as string[] }]))}
          handleCustomChange={answer}
        />
      </EditScreenItem>
    </EditScreenSheet>
  )
}
