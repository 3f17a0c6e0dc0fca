import { showOutbox } from '../outbox'
import { serveClient } from './client'
import { describeFile, receiveFile, serveFile } from './files'
import type { Handler } from './server'

interface Route {
  path: RegExp
  /** GET when it is absent. */
  method?: string
  answer: Handler
}

/** What the server offers beside /graphql; the first match answers. */
export const routes: Route[] = [
  { path: /^\/upload$/, method: 'POST', answer: receiveFile },
  { path: /^\/files\/[^/]+\/metadata$/, answer: describeFile },
  { path: /^\/files\//, answer: serveFile },
  { path: /^\/outbox$/, answer: showOutbox },
  { path: /^/, answer: serveClient },
]
