// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useMentionParticipants } from './useMentionParticipants'

const person = (_id: string) => ({ _id, profile: { full_name: _id } })

interface Search {
  variables: { groupId: string; searchQuery: string }
  skip: boolean
}
vi.mock('qv-core/graphql/user/generated/queries', () => ({
  useSearchGroupMembersQuery: ({ variables, skip }: Search) =>
    skip || variables.groupId !== 'choir' || variables.searchQuery !== 'a' ? {} : { data: { listMembers: ['Ada', 'Zara'].map(person) } },
}))

test.each([
  ['includes people whom only the server finds, once each', 201, ['all', 'admins', 'Ada', 'Zara']],
  ['needs no search if the conversation lists everybody', null, ['all', 'admins', 'Ada']],
])('the list of people to mention %s', (_, totalParticipants, names) => {
  const thread = { _id: 't', group: { _id: 'choir' }, participants: [{ user: person('Ada') }], totalParticipants } as never
  const { result } = renderHook(() => useMentionParticipants(thread))
  act(() => result.current.onMentionSearch('a'))
  expect(result.current.mentionsUsers.map(({ display }) => display)).toEqual(names)
})
