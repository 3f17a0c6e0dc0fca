import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Context } from '../api/context'

export type Handler = (request: IncomingMessage, response: ServerResponse, url: URL, context: Context) => Promise<unknown> | unknown
