import { ApolloClient, ApolloLink, execute, gql, InMemoryCache } from '@apollo/client'
import { firstValueFrom, of } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { ownFilesLink } from './ownFiles'

vi.mock('qv-core/config/appConfig', () => ({ APP_CONFIG: { public: { apiUrl: 'api.example' } } }))

const PATH = '/files/0123456789abcdef01234567/a%20b.png'
const WHOLE = `https://api.example${PATH}`

test.each([
  [PATH, WHOLE],
  [`![An owl](${PATH}) and ${PATH}`, `![An owl](${WHOLE}) and ${WHOLE}`],
  [`{"src":"${PATH}"}`, `{"src":"${WHOLE}"}`],
  [`https://example.org${PATH}`, `https://example.org${PATH}`],
  ['/files/of/mine', '/files/of/mine'],
])('if the API has another host than the page, the stored text %s is shown as %s, and saved again as it was', async (stored, shown) => {
  const server = vi.fn((_operation: ApolloLink.Operation) => of({ data: { card: { tiles: [{ icon: stored }], order: 1, none: null } } }))
  const client = new ApolloClient({ cache: new InMemoryCache(), link: ApolloLink.empty() })
  const query = gql`query { card }`
  const answer = await firstValueFrom(
    execute(ApolloLink.from([ownFilesLink, new ApolloLink(server)]), { query, variables: { before: [{ icon: shown }] } }, { client }),
  )
  expect(answer.data).toEqual({ card: { tiles: [{ icon: shown }], order: 1, none: null } })
  expect(server.mock.calls[0]![0].variables).toEqual({ before: [{ icon: stored }] })
})
