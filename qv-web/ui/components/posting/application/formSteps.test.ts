import { JOB_APPLICATION_FORM, VOLUNTEER_APPLICATION_FORM } from 'qv-core/rules/postingForms'
import { expect, test } from 'vitest'
import { type FormQuestion, getFormSteps, isComplete, toAnswerValues } from './formSteps'

const questionsOf = (form: object) => getFormSteps(form as never).flatMap(({ fields }) => fields)
const ANSWERED = { applicantLocation: 'Harbour', applicantMessage: 'Hello' }

test.each([
  ['a job application without a resume', false, JOB_APPLICATION_FORM, ANSWERED],
  ['a job application with a resume', true, JOB_APPLICATION_FORM, { ...ANSWERED, applicantResume: '/files/cv.pdf' }],
  ['a volunteer application without a resume', true, VOLUNTEER_APPLICATION_FORM, ANSWERED],
  ['an application with an emptied answer', false, VOLUNTEER_APPLICATION_FORM, { ...ANSWERED, applicantMessage: ' ' }],
])('%s is complete: %s', (_name, expected, form, answers) => expect(isComplete(questionsOf(form), answers)).toBe(expected))

test.each([
  ['example.org', true],
  ['https://example.org/jobs', true],
  ['ask at the gate', false],
  ['javascript:alert(1)', false],
])('the employer website "%s" is valid: %s', (employerWebsite, expected) => {
  const question = { id: 'employerWebsite', type: 'shortanswer', required: true } as FormQuestion
  expect(isComplete([question], { employerWebsite })).toBe(expected)
})

test('the steps of an application form are in the order of its field groups, and missing questions are skipped', () => {
  const form = {
    required: ['a'],
    fieldGroups: [
      { groupName: 'Two', fieldIds: ['b', 'gone'] },
      { groupName: 'One', fieldIds: ['a'] },
    ],
    fields: [{ id: 'a' }, { id: 'b' }],
  }
  expect(getFormSteps(form as never)).toMatchObject([
    { name: 'Two', fields: [{ id: 'b' }] },
    { name: 'One', fields: [{ id: 'a', required: true }] },
  ])
})

test('every answer is sent under the key of its question', () => {
  const questions = [{ id: 'work-hours' }, { prompt: 'Your name', index: 1 }, { id: 'goals', type: 'numberslider' }] as FormQuestion[]
  expect(toAnswerValues(questions, { 'work-hours': '40', yourName1: 'Ada' }).map(({ id, values }) => [id, values])).toEqual([
    ['work-hours', ['40']],
    ['yourName1', ['Ada']],
    ['goals', ['1']],
  ])
})
