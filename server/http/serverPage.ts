import type { IncomingMessage, ServerResponse } from 'node:http'
import { HttpError, send, UNFRAMED } from './body'

export const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`)

interface Page {
  title: string
  intro: string
  articles: string[]
  /** Seconds after which the browser reloads the page. */
  refresh?: number
}

/** A simple page that doesn't need the client. All texts are inserted as HTML. */
export function sendPage(request: IncomingMessage, response: ServerResponse, { title, intro, articles, refresh }: Page) {
  const page = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    ${refresh ? `<meta http-equiv="refresh" content="${refresh}">` : ''}<title>${title}</title>
    <style>
      body { max-width: 620px; margin: 40px auto; padding: 0 16px; font: 15px/23px system-ui; color: #1b2430; background: #f4f6f9 }
      h1 { line-height: 1.25 }
      article { margin: 12px 0; padding: 16px 20px; border-radius: 14px; background: #fff; box-shadow: 0 1px 3px #1b24301a; overflow-wrap: anywhere }
      header { display: flex; flex-wrap: wrap; gap: 4px 12px } span, time { color: #5b6776 } time { margin-left: auto; font-size: 13px }
      p { margin: 8px 0 0; white-space: pre-line } a { color: #0076c5 }
      button { margin: 12px 8px 0 0; padding: 8px 16px; border: 0; border-radius: 8px; font: inherit; color: #fff; background: #0076c5; cursor: pointer }
    </style>
    <h1>${title}</h1><p>${intro}</p>${articles.join('')}</html>`
  return send(request, response, page, { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store', ...UNFRAMED })
}

const LOCAL_HOST = /^(https?:\/\/)?(localhost|127\.\d+\.\d+\.\d+|\[::1\])(:\d+)?$/
const PROXY_HEADER = /^(forwarded|via|x-forwarded-.*|x-real-ip|.*-connecting-ip)$/

/** Throws unless the request comes from this machine. Requests by pages of other sites, open in a browser here, are rejected too. */
export function ensureLocal({ headers, httpVersion, socket }: IncomingMessage) {
  const isLocal = /^(::1|(::ffff:)?127\.)/.test(socket.remoteAddress ?? '')
  const { host = '', origin = host } = headers
  // Proxies on this machine add a header, or use HTTP/1.0.
  const isForwarded = httpVersion === '1.0' || Object.keys(headers).some((name) => PROXY_HEADER.test(name))
  if (!isLocal || isForwarded || !LOCAL_HOST.test(host) || !LOCAL_HOST.test(origin))
    throw new HttpError(403, 'This page can only be opened on the server itself.')
}

export const redirect = (response: ServerResponse, address: string) => response.writeHead(303, { Location: address }).end()
