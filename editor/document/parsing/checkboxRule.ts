import type { MarkdownIt, StateCore, Token } from 'markdown-it'

const BOX = /^\[([xX\s_-])\](?:\s|$)/

type ListKind = 'bullet' | 'checkbox' | 'ordered'

/** Bullet list items that start with a checkbox are to-do items. A list with both kinds of items is split into several lists. */
function parseCheckboxes(state: StateCore) {
  const tokens: Token[] = []
  const lists: { kind: ListKind | null; open: Token }[] = []
  const emit = (token: Token, type: string) => {
    token.type = type
    tokens.push(token)
  }
  const copy = (source: Token, nesting: 1 | -1) =>
    Object.assign(new state.Token('', source.tag, nesting), { level: source.level, block: true, markup: source.markup })

  state.tokens.forEach((token, index) => {
    const list = lists.at(-1)
    switch (token.type) {
      case 'ordered_list_open':
        lists.push({ kind: 'ordered', open: token })
        tokens.push(token)
        break
      case 'bullet_list_open':
        lists.push({ kind: null, open: token })
        break
      case 'list_item_open': {
        if (!list || list.kind === 'ordered') {
          tokens.push(token)
          break
        }
        const text = state.tokens[index + 1].type === 'paragraph_open' ? state.tokens[index + 2] : undefined
        const box = BOX.exec(text?.content ?? '')
        const kind = box ? 'checkbox' : 'bullet'
        if (!list.kind) emit(list.open, `${kind}_list_open`)
        else if (list.kind !== kind) {
          emit(copy(list.open, -1), `${list.kind}_list_close`)
          emit(copy(list.open, 1), `${kind}_list_open`)
        }
        list.kind = kind
        if (box && text) {
          text.content = text.content.slice(box[0].length)
          if (box[1].toLowerCase() === 'x') token.attrSet('checked', 'true')
        }
        emit(token, box ? 'checkbox_item_open' : 'list_item_open')
        break
      }
      case 'list_item_close':
        emit(token, list?.kind === 'checkbox' ? 'checkbox_item_close' : 'list_item_close')
        break
      case 'ordered_list_close':
        lists.pop()
        tokens.push(token)
        break
      case 'bullet_list_close':
        lists.pop()
        emit(token, `${list?.kind}_list_close`)
        break
      default:
        tokens.push(token)
    }
  })
  state.tokens = tokens
}

export function checkboxRule(md: MarkdownIt) {
  md.core.ruler.after('block', 'checkboxes', parseCheckboxes)
}
