import { groupCodeRule } from 'editor/document/parsing/groupCodeRule'
import type { MarkdownIt, StateInline } from 'markdown-it'
import { cssUrl } from 'qv-core/config/urls'
import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { getDefaultCoverImage } from '../image/defaultImages'

export const BANG_SMILEY_IMAGE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20"><circle cx="10" cy="10" r="9" fill="#ffcf3f"/><path d="M6.5 7v2M13.5 7v2" stroke="#5a3c00" stroke-width="2" stroke-linecap="round"/><path d="M5.5 11.5a4.8 4.8 0 0 0 9 0z" fill="#5a3c00"/></svg>',
)}`

const SMILEY = ':!:'

function readSmiley(state: StateInline, silent: boolean): boolean {
  if (!state.src.startsWith(SMILEY, state.pos)) return false
  if (!silent) state.push('bangSmiley', 'img', 0)
  state.pos += SMILEY.length
  return true
}

/** Renders ":!:" as a smiley, and a group code as a card with a link to join the group. */
export function groupCodeMarkdownPlugin(md: MarkdownIt) {
  const { escapeHtml } = md.utils
  md.inline.ruler.before('tags', 'bangSmiley', readSmiley)
  md.use(groupCodeRule)
  md.renderer.rules.bangSmiley = () => `<img src="${BANG_SMILEY_IMAGE}" alt="" width="20" height="20">`
  md.renderer.rules.qvGroupCode = (tokens, index) => {
    const { content, meta } = tokens[index]
    const { groupCode, groupName, groupThumb } = meta as Record<string, string | undefined>
    const picture = groupThumb
      ? `https://${FILE_CDN_HOST}/rotate=deg:exif/resize=width:100/${encodeURIComponent(groupThumb)}`
      : getDefaultCoverImage(groupName)
    return [
      `<a class="qv-markdown-join-group" href="/signup-group/${encodeURIComponent(groupCode!)}" data-window="_self">`,
      `<span class="join-group-thumb" style="background-image: ${escapeHtml(cssUrl(picture))}"></span>`,
      `<span class="join-group-text"><span class="join-group-title">${escapeHtml(content)}</span></span></a>`,
    ].join('')
  }
}
