import { ApolloLink, execute, gql } from '@apollo/client'
import { firstValueFrom, of, throwError } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { createEditSaver, type ResolveConflicts } from './editSaver'

const EDIT = gql`mutation Edit { edit }`
const server = vi.fn<(variables: object) => ReturnType<ApolloLink.RequestHandler>>()
const resolveConflicts = vi.fn<ResolveConflicts>()
const link = ApolloLink.from([new ApolloLink(createEditSaver(resolveConflicts)), new ApolloLink(({ variables }) => server(variables))])
const save = (body: string) =>
  firstValueFrom(execute(link, { query: EDIT, variables: { body, before: { body: 'one' } } }, { client: {} as never }))
const stored = () => of({ data: { edit: true } })
const lastVariables = () => server.mock.lastCall?.[0]

test('if somebody else has changed the same paragraph, the user chooses a version, and this one is saved', async () => {
  const conflicts = [{ mine: 'mine', theirs: 'theirs' }]
  const rejectEdit = () => of({ errors: [{ message: 'Ruth has changed this.', extensions: { disputes: conflicts } }] })

  resolveConflicts.mockResolvedValueOnce(['mine'])
  server.mockImplementationOnce(rejectEdit).mockImplementationOnce(stored)
  expect(await save('mine')).toEqual({ data: { edit: true } })
  expect(resolveConflicts).toHaveBeenCalledWith('Ruth has changed this.', conflicts)
  expect(lastVariables()).toMatchObject({ body: 'mine', seen: ['mine'] })

  resolveConflicts.mockResolvedValueOnce(undefined)
  server.mockImplementationOnce(rejectEdit)
  expect(await save('mine')).toMatchObject({ errors: [{ message: 'Ruth has changed this.' }] })
})

test('after a save without a response, the next save lists the texts that the server may have stored already', async () => {
  server.mockImplementationOnce(() => throwError(() => new Error('No connection')))
  await expect(save('one more\n\ntwo')).rejects.toThrow('No connection')
  server.mockImplementation(stored)
  await save('one more and more\n\ntwo')
  expect(lastVariables()).toMatchObject({ seen: ['one more\n\ntwo'] })
  await save('three')
  expect(lastVariables()).toMatchObject({ seen: [] })
})
