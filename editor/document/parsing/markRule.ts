import type { Delimiter, MarkdownIt, StateInline } from 'markdown-it'

type MarkRuleOptions = {
  /** Two equal characters. */
  delim: string
  /** The name of the rule, the tokens and the mark. */
  mark: string
  tag: string
  /** Whether marked text may start and end inside a word. */
  insideWords: boolean
}

/** Parses text between doubled characters as marked: ==highlighted==. */
export function markRule({ delim, mark, tag, insideWords }: MarkRuleOptions) {
  const character = delim[0]
  const marker = character.charCodeAt(0)

  function parseDelimiters(state: StateInline, silent: boolean): boolean {
    if (silent || state.src.charCodeAt(state.pos) !== marker) return false
    const run = state.scanDelims(state.pos, insideWords)
    if (run.length < 2) return false
    if (run.length % 2) state.push('text', '', 0).content = character
    for (let pair = 0; pair < Math.floor(run.length / 2); pair++) {
      state.push('text', '', 0).content = delim
      if (run.can_open || run.can_close) {
        // A length of zero disables the "multiple of three" rule that Markdown has for emphasis.
        state.delimiters.push({ marker, length: 0, token: state.tokens.length - 1, end: -1, open: run.can_open, close: run.can_close })
      }
    }
    state.pos += run.length
    return true
  }

  function pairDelimiters(state: StateInline, delimiters: Delimiter[]) {
    const strays: number[] = []
    for (const opener of delimiters) {
      if (opener.marker !== marker || opener.end === -1) continue
      const closer = delimiters[opener.end]
      Object.assign(state.tokens[opener.token], { type: `${mark}_open`, tag, nesting: 1, markup: delim, content: '' })
      Object.assign(state.tokens[closer.token], { type: `${mark}_close`, tag, nesting: -1, markup: delim, content: '' })
      const before = state.tokens[closer.token - 1]
      if (before.type === 'text' && before.content === character) strays.push(closer.token - 1)
    }
    // If a closing run has an odd number of characters, the extra one is text and comes after the closing tag.
    for (const stray of strays.reverse()) {
      let last = stray + 1
      while (state.tokens[last + 1]?.type === `${mark}_close`) last++
      const tokens = state.tokens
      ;[tokens[stray], tokens[last]] = [tokens[last], tokens[stray]]
    }
  }

  return (md: MarkdownIt) => {
    md.inline.ruler.before('emphasis', mark, parseDelimiters)
    md.inline.ruler2.before('emphasis', mark, (state) => {
      pairDelimiters(state, state.delimiters)
      for (const meta of state.tokens_meta) if (meta?.delimiters) pairDelimiters(state, meta.delimiters)
      return false
    })
  }
}
