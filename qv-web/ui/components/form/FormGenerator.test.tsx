// @vitest-environment happy-dom
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ComponentProps } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { ModalStackProvider } from '../../dsc/overlay/ModalStackProvider'
import { CloseGuardContext } from '../../dsc/overlay/useCloseGuard'
import { type SidebarActions, SidebarActionsContext } from '../../dsc/sidebar/SidebarProvider'
import { createUploads } from '../../dsc/upload/uploads'
import FormGenerator, { type FormGeneratorProps } from './FormGenerator'
import { findValue } from './findValue'
import type { FormGeneratorSchema, FormInputProps, PanelActionSpec } from './formSchema'

afterEach(cleanup)

const Created = ({ responseStore }: FormInputProps) => <p>Created {String(findValue(responseStore, 'name'))}</p>
FormGenerator.addInputType('created', Created)

const panel = (panelId: string, questionSetId: string, action?: PanelActionSpec) => ({
  panelId,
  checklistId: panelId,
  button: { text: 'Next' },
  action: { default: action },
  questionSets: [{ questionSetId }],
})

const GROUP: FormGeneratorSchema = {
  formPanels: [
    { panelId: 'done', index: 21 },
    { panelId: 'name', index: 1 },
    { panelId: 'mail', index: 2 },
  ],
  questionPanels: [
    panel('name', 'name', { action: 'GOTO', target: 'mail' }),
    panel('mail', 'mail', { action: 'SUBMIT-GOTO', target: 'done', options: { setResponseStoreKey: 'group' } }),
    panel('done', 'done'),
  ],
  questionSets: [
    { questionSetId: 'name', questions: [{ questionId: 'name', question: 'Name', input: { required: true } }] },
    {
      questionSetId: 'mail',
      questions: [{ questionId: 'mail', question: 'Mail', validations: [{ type: 'isEmail' }], input: { default: 'ada@' } }],
    },
    { questionSetId: 'done', questions: [{ questionId: 'done', input: { type: 'created' } }] },
  ],
}

const show = (props: Partial<FormGeneratorProps>, addCheck?: ComponentProps<typeof CloseGuardContext>['value']['addCheck']) =>
  render(
    <SidebarActionsContext value={{ setHeaderTitle: vi.fn() } as Partial<SidebarActions> as SidebarActions}>
      <ModalStackProvider>
        <CloseGuardContext value={{ uploads: createUploads(), addCheck }}>
          <FormGenerator schema={GROUP} disableSubmit {...props} />
        </CloseGuardContext>
      </ModalStackProvider>
    </SidebarActionsContext>,
  )

const field = (name: string) => screen.findByRole('textbox', { name }) as Promise<HTMLInputElement>
const next = () => screen.getByRole('button', { name: /Next|Loading/ }) as HTMLButtonElement

it('Enter opens the next panel, going back keeps all answers, and a failed submit leaves the form open', async () => {
  const onSubmit = vi.fn().mockRejectedValueOnce(new Error('taken')).mockResolvedValue({ name: 'Rowers' })
  const updateChecklist = vi.fn()
  show({ onSubmit, updateChecklist })

  await userEvent.type(await field('Name'), '{Enter} ')
  expect(next().disabled).toBe(true)
  await userEvent.type(await field('Name'), 'Rowers{Enter}')

  await userEvent.type(await field('Mail'), '{Enter}')
  await screen.findByText('Please enter a valid email address')
  expect(onSubmit).not.toHaveBeenCalled()

  await userEvent.click(screen.getByRole('button', { name: 'Back' }))
  expect((await field('Name')).value).toBe('Rowers')
  expect(next().disabled).toBe(false)
  await userEvent.click(next())

  await userEvent.type(await field('Mail'), 'x.org')
  await userEvent.click(next())
  await waitFor(() => expect(onSubmit).toHaveBeenCalledOnce())
  await waitFor(() => expect(next().disabled).toBe(false))
  expect((await field('Mail')).value).toBe('ada@x.org')

  await userEvent.click(next())
  await screen.findByText('Created Rowers')
  expect(onSubmit.mock.lastCall![0]).toEqual({ name: 'Rowers', mail: 'ada@x.org' })
  expect(updateChecklist.mock.calls.map(([id]) => id)).toEqual(['name', 'name', 'mail', 'mail'])
})

it('a default answer can be cleared, and only typed answers count as unsaved changes', async () => {
  let isUnsaved: () => unknown = () => undefined
  const watch = (look: () => unknown) => {
    isUnsaved = look
    return () => undefined
  }
  const options = ['river', 'sea'].map((value) => ({ value, text: value }))
  const questions = [{ questionId: 'place', question: 'Place', input: { type: 'selectInput', options } }]
  const [first, mail, last] = GROUP.questionSets!
  const schema = { ...GROUP, questionSets: [first!, { ...mail!, questions: [...mail!.questions, ...questions] }, last!] }
  const onUpdate = vi.fn()
  show({ schema, panelId: 'mail', onUpdate }, watch)
  await screen.findByRole('combobox', { name: 'Place' })
  await waitFor(() => expect(onUpdate.mock.lastCall![0]).toEqual({ mail: 'ada@', place: 'river' }))
  expect(isUnsaved()).toBeUndefined()
  await userEvent.clear(await field('Mail'))
  expect((await field('Mail')).value).toBe('')
  expect(isUnsaved()).toBeTruthy()
})

it('Enter does nothing while the form is being submitted', async () => {
  const onSubmit = vi.fn(() => new Promise(() => undefined))
  show({ panelId: 'mail', questionAnswers: { mail: 'ada@x.org' }, onSubmit })
  await userEvent.type(await field('Mail'), '{Enter}{Enter}')
  await waitFor(() => expect(next().textContent).toBe('Loading...'))
  await userEvent.type(await field('Mail'), '{Enter}')
  expect(onSubmit).toHaveBeenCalledOnce()
})

it.each([
  ['an unknown input type', { questionSets: [{ questionSetId: 'name', questions: [{ questionId: 'name', input: { type: 'odd' } }] }] }],
  ['a form without panels', { formPanels: [] }],
])('%s breaks only the form, not the page around it', (_case, fault) => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  render(<p>The page</p>)
  show({ schema: { ...GROUP, ...fault } })
  expect(screen.getByText('The page')).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Next' })).toBeNull()
  expect(report.mock.calls.flat().join()).toContain('Vornacle: ')
  report.mockRestore()
})
