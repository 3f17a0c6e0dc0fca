import { gql, InMemoryCache } from '@apollo/client'
import { expect, it, vi } from 'vitest'
import './knownRecords'

it('a list that changes writes only what is new in it', () => {
  const merge = vi.fn((_stored, incoming) => incoming)
  const cache = new InMemoryCache({ typePolicies: { Person: { fields: { name: { merge } } } } })
  const query = gql`{ people { __typename _id name } }`
  const person = (_id: string, name = _id) => ({ __typename: 'Person', _id, name })
  const change = (people: (before: object[]) => object[]) =>
    cache.updateQuery<{ people: object[] }>({ query }, (data) => ({ people: people(data?.people ?? []) }))
  const names = () => cache.readQuery<{ people: { name: string }[] }>({ query })?.people.map(({ name }) => name)

  change(() => ['Ada', 'Ben', 'Noor'].map((name) => person(name)))
  merge.mockClear()
  change((before) => [person('Eva'), ...before])
  expect(names()).toEqual(['Eva', 'Ada', 'Ben', 'Noor'])
  expect(merge).toHaveBeenCalledTimes(1)

  change(([eva, ada, ...others]) => [eva, { ...ada, name: 'Ada Lind' }, ...others])
  expect(names()).toEqual(['Eva', 'Ada Lind', 'Ben', 'Noor'])
})
