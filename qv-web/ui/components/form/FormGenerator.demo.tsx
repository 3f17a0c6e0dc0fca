import { useContext, useState } from 'react'
import type { DesignSection } from '../../dsc/design/DesignPage'
import { Specimen, Specimens } from '../../dsc/design/Specimen'
import { SidebarProvider, SidebarStateContext } from '../../dsc/sidebar/SidebarProvider'
import FormGenerator from './FormGenerator'
import type { Answers, FormGeneratorSchema } from './formSchema'

const WORKSHOP: FormGeneratorSchema = {
  formPanels: [
    { panelId: 'visit', index: 1 },
    { panelId: 'person', index: 2 },
    { panelId: 'wishes', index: 3 },
  ],
  questionPanels: [
    {
      panelId: 'visit',
      panelHeader: 'Come to the boat house',
      panelText: 'Your visit',
      panelStepCount: 1 / 3,
      button: { text: 'Next' },
      action: { default: { action: 'GOTO', target: 'person' } },
      questionSets: [{ questionSetId: 'visit' }],
    },
    {
      panelId: 'person',
      panelHeader: 'Who are you?',
      panelText: 'About you',
      panelStepCount: 2 / 3,
      button: { text: 'Next' },
      action: { default: { action: 'GOTO', target: 'wishes' } },
      questionSets: [{ questionSetId: 'person' }],
    },
    {
      panelId: 'wishes',
      panelHeader: 'Anything else?',
      panelText: 'Nearly there',
      panelStepCount: 1,
      button: { text: 'Sign up' },
      action: { default: { action: 'SUBMIT', target: 'finished' } },
      questionSets: [{ questionSetId: 'wishes' }],
    },
  ],
  questionSets: [
    {
      questionSetId: 'visit',
      questions: [
        {
          questionId: 'reason',
          question: 'What brings you here?',
          input: {
            type: 'radioOptionsInput',
            required: true,
            options: [
              { value: 'look', text: 'I want to look around' },
              {
                value: 'workshop',
                text: 'I come to a workshop',
                conditionalQuestions: [
                  {
                    questionId: 'people',
                    question: 'How many are you?',
                    text: 'There is room for twelve.',
                    validations: [{ type: 'isInt', params: [{ min: 1, max: 12 }], message: 'Please enter a number from 1 to 12' }],
                    input: { props: { inputMode: 'numeric' } },
                  },
                  {
                    questionId: 'days',
                    question: 'Which days suit you?',
                    input: {
                      type: 'checkboxOptionsInput',
                      options: ['Friday', 'Saturday', 'Sunday'].map((day) => ({ value: day, text: day })),
                    },
                  },
                ],
              },
            ],
          },
        },
      ],
    },
    {
      questionSetId: 'person',
      questions: [
        { questionId: 'name', question: 'Your name', input: { required: true } },
        {
          questionId: 'email',
          question: 'Your email address',
          validations: [{ type: 'isEmail' }],
          input: { type: 'emailInput', required: true, placeholder: 'you@example.org' },
        },
      ],
    },
    {
      questionSetId: 'wishes',
      questions: [
        {
          questionId: 'food',
          question: 'What do you eat?',
          input: {
            type: 'selectInput',
            options: [
              { value: 'all', text: 'Everything' },
              { value: 'plants', text: 'Only plants' },
            ],
          },
        },
        { questionId: 'wish', question: 'What should we know?', input: { type: 'textareaInput' } },
        { questionId: 'drawing', question: 'A drawing of your boat', input: { type: 'fileInput' } },
        {
          questionId: 'rules',
          validations: [{ type: 'isAccepted', params: [true] }],
          validateOn: 'change',
          input: { type: 'checkboxInput', required: true, text: 'I wear a life jacket on the water' },
        },
      ],
    },
  ],
}

const FAULTY: FormGeneratorSchema = {
  formPanels: [{ panelId: 'only', index: 1 }],
  questionPanels: [{ panelId: 'only', questionSets: [{ questionSetId: 'only' }] }],
  questionSets: [{ questionSetId: 'only', questions: [{ questionId: 'odd', input: { type: 'groupSubscriptions' } }] }],
}

function SidebarTitle() {
  const { sidebarState } = useContext(SidebarStateContext)
  return <h3>{sidebarState.headerTitle}</h3>
}

function Forms() {
  const [sent, setSent] = useState<Answers>()
  return (
    <Specimens>
      <Specimen name="several panels" wide>
        <SidebarProvider>
          <SidebarTitle />
          <FormGenerator schema={WORKSHOP} disableSubmit renderRequiredAsterisk={() => ' *'} onSubmit={setSent} />
        </SidebarProvider>
        {sent && <output>{JSON.stringify(sent)}</output>}
      </Specimen>
      <Specimen name="an input type that nobody has registered" wide>
        <SidebarProvider>
          <FormGenerator schema={FAULTY} />
        </SidebarProvider>
      </Specimen>
    </Specimens>
  )
}

export default { title: 'Forms', component: Forms } satisfies DesignSection
