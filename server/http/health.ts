import { logError } from '../log'
import { Statement } from '../store/database'
import { send } from './exchange'
import type { Handler } from './server'

/** For whatever watches over the server. */
export const tellHealth: Handler = (request, response) => {
  const headers = { 'Content-Type': 'text/plain', 'Cache-Control': 'no-store' }
  try {
    if (new Statement('SELECT data FROM users LIMIT 1').get()) return send(request, response, 'All well', headers)
  } catch (error) {
    logError('/health', error)
  }
  return send(request, response, 'No data', headers, 503)
}
