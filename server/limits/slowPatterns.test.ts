import { findEmails } from 'qv-core/rules/findEmails'
import { mergeRecord } from 'qv-core/rules/merge/mergeRecords'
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

const BASE_LENGTH = 4000
const LENGTH_FACTOR = 16

// Each piece is repeated to form a text at which a careless regular expression would backtrack from every character.
test.each<[string, (text: string) => unknown, string[]]>([
  ['a list of email addresses', findEmails, ['.', ':', 'mailto:', 'a.', 'a@', 'a@a.', '"', '"@', "'", '<', 'x ', '\n']],
  [
    'the metadata of a linked page',
    (text) => metaDataOf({ url, type: 'text/html', text }),
    ['<title', '<title ', '<title>', '<meta ', '<meta a', '<meta a="', 'a', '<meta a=', '<', '&', '&a', ' '],
  ],
  [
    'a text with markup',
    plainText,
    ['<!--', '<?', '<p', '<', '[', '![', '](', '*a', '`', '_a ', '|-|\n', '\n', '> ', '- ', 'a@', 'http://'],
  ],
  ['a searched text', (text) => highlights({ text }, ['zebra']), ["a'", "'", 'a', 'é', '漢', ' ']],
  [
    'a text that two people have changed',
    (text) => mergeRecord({ text: text.slice(0, -1) }, { text: `Mine. ${text}` }, { text: `${text} Theirs.` }),
    ['. ', 'a. ', '。', '\n', 'a\n', '\n\n- ', '*a. ', '**', '`', '```\n', '|\n', ' \\n '],
  ],
  ['a link', (url) => ensureSafeLinks({ url }), [' ', 'a', ':', 'javascript', '\0']],
])('processing %s takes linear time', (_, read, pieces) => {
  const slow = pieces.filter((piece) => {
    const textOf = (length: number) => `<p>x${piece.repeat(length / piece.length)}x`
    const [short, long] = [BASE_LENGTH, BASE_LENGTH * LENGTH_FACTOR].map((length) => timeFor(() => read(textOf(length))))
    // The CPU time is only updated every few milliseconds, so a short time can be measured as none.
    return long! / Math.max(short!, 3000) > 8 * LENGTH_FACTOR
  })
  expect(slow).toEqual([])
})
