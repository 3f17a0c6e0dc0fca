import { ApolloLink, execute, gql } from '@apollo/client'
import { firstValueFrom, of, throwError } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { createEditSaver, type ResolveConflicts } from './editSaver'

const EDIT = gql`mutation Edit { edit }`
const server = vi.fn<(variables: object) => ReturnType<ApolloLink.RequestHandler>>()
const ask = vi.fn<ResolveConflicts>()
const link = ApolloLink.from([new ApolloLink(createEditSaver(ask)), new ApolloLink(({ variables }) => server(variables))])
const save = (body: string) =>
  firstValueFrom(execute(link, { query: EDIT, variables: { body, before: { body: 'one' } } }, { client: {} as never }))
const stored = () => of({ data: { edit: true } })
const seen = () => server.mock.lastCall?.[0]

test('asks the user when both sides changed the same paragraph, and sends the version they choose', async () => {
  const conflicts = [{ mine: 'mine', theirs: 'theirs' }]
  const refuse = () => of({ errors: [{ message: 'Ruth has changed this.', extensions: { disputes: conflicts } }] })

  ask.mockResolvedValueOnce(['mine'])
  server.mockImplementationOnce(refuse).mockImplementationOnce(stored)
  expect(await save('mine')).toEqual({ data: { edit: true } })
  expect(ask).toHaveBeenCalledWith('Ruth has changed this.', conflicts)
  expect(seen()).toMatchObject({ body: 'mine', seen: ['mine'] })

  ask.mockResolvedValueOnce(undefined)
  server.mockImplementationOnce(refuse)
  expect(await save('mine')).toMatchObject({ errors: [{ message: 'Ruth has changed this.' }] })
})

test('a text whose save was never confirmed is replaced by its newer version, and no other text is', async () => {
  server.mockImplementationOnce(() => throwError(() => new Error('No line')))
  await expect(save('one more\n\ntwo')).rejects.toThrow('No line')
  server.mockImplementation(stored)
  await save('one more and more\n\ntwo')
  expect(seen()).toMatchObject({ seen: ['one more'] })
  await save('three')
  expect(seen()).toMatchObject({ seen: [] })
})
