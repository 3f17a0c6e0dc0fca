import { ApolloClient, ApolloLink, gql, InMemoryCache } from '@apollo/client'
import { of } from 'rxjs'
import { expect, test } from 'vitest'
import { identityLink, setIdentityCheck } from './identityLink'

test('an identity check counts for one attempt at one change, even if that fails', async () => {
  const server = new ApolloLink(({ operationName, getContext }) => {
    const hasProof = getContext().headers?.['Identity-Proof'] === 'proof'
    const error = hasProof ? { message: 'This is taken.' } : { message: operationName!, extensions: { code: 'IDENTITY_NEEDED' } }
    return of({ errors: [error] })
  })
  const client = new ApolloClient({ cache: new InMemoryCache(), link: ApolloLink.from([identityLink, server]) })
  const questions: string[] = []
  const stop = setIdentityCheck(async (change) => {
    questions.push(change)
    return 'proof'
  })
  for (const mutation of [gql`mutation ChangePhone { change }`, gql`mutation ChangeEmail { change }`])
    await expect(client.mutate({ mutation })).rejects.toThrow('This is taken.')
  expect(questions).toEqual(['ChangePhone', 'ChangeEmail'])
  stop()
})
