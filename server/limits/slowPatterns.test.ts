import { findEmails } from 'qv-core/rules/findEmails'
import { mergeText } from 'qv-core/rules/merge/mergeText'
import { expect, test } from 'vitest'
import { metaDataOf } from '../external/linkPreview'
import { plainText } from '../input/plainText'
import { ensureSafeLinks } from '../input/safeUrl'
import { highlights } from '../search/highlights'

const url = new URL('https://river.example')

const usedTime = () => process.cpuUsage().user
function timeFor(work: () => unknown) {
  const times = Array.from({ length: 3 }, () => {
    const start = usedTime()
    work()
    return usedTime() - start
  })
  return Math.min(...times)
}

const SHORT = 4000
const LONGER = 16

// Each is a text that somebody can send, made of one piece again and again, at which a careless pattern begins anew at every sign.
test.each<[string, (text: string) => unknown, string[]]>([
  ['a list of addresses', findEmails, ['.', ':', 'mailto:', 'a.', 'a@', 'a@a.', '"', '"@', "'", '<', 'x ', '\n']],
  [
    'a linked page',
    (text) => metaDataOf({ url, type: 'text/html', text }),
    ['<title', '<title ', '<title>', '<meta ', '<meta a', '<meta a="', 'a', '<meta a=', '<', '&', '&a', ' '],
  ],
  [
    'a text with markup',
    plainText,
    ['<!--', '<?', '<p', '<', '[', '![', '](', '*a', '`', '_a ', '|-|\n', '\n', '> ', '- ', 'a@', 'http://'],
  ],
  ['a text that is searched', (text) => highlights({ text }, ['zebra']), ["a'", "'", 'a', 'é', '漢', ' ']],
  [
    'a text that two have changed',
    (text) => mergeText(text, `Mine. ${text}`, `${text} Theirs.`, (mine, theirs) => mine ?? theirs),
    ['. ', 'a. ', '。', '\n', 'a\n', '\n\n- ', '*a. ', '**', '`', '```\n', '|\n', ' \\n '],
  ],
  ['a link', (url) => ensureSafeLinks({ url }), [' ', 'a', ':', 'javascript', '\0']],
])('%s takes no more than its length to read', (_, read, pieces) => {
  const slow = pieces.filter((piece) => {
    const textOf = (length: number) => `<p>x${piece.repeat(length / piece.length)}x`
    const [short, long] = [SHORT, SHORT * LONGER].map((length) => timeFor(() => read(textOf(length))))
    return long! / Math.max(short!, 1000) > 5 * LONGER
  })
  expect(slow).toEqual([])
})
