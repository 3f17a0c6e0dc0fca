import { expect, it } from 'vitest'
// @ts-expect-error: a plain script
import { checkTexts, findKeys } from './checkTexts.mjs'

const problems = (source: string, ...texts: string[]) =>
  checkTexts(findKeys('a.tsx', source), texts).map((problem: string) => problem.replace(/ \(.*/, ''))

it.each([
  ["t('common:a', 'A')", [], []],
  ["t('common:a', { defaultValue: 'A {{n}}', n })", [], []],
  ["t(wording('common:a', entries), 'A')", [], []],
  ["t(open ? 'common:a' : 'common:b', open ? 'A' : 'B')", [], []],
  ['<Trans i18nKey="common:a">A</Trans>', [], []],
  ["t('common:a'); t('common:a', 'A')", [], []],
  ["t('common:a')", [], ['No English text: common:a']],
  ["t('common:a', { n })", [], ['No English text: common:a']],
  ["const LABELS = [{ label: 'common:a' }]", [], ['No English text: common:a']],
  ["const LABELS = [{ label: 'common:a' }]", ['a'], []],
  ["t('common:a', { count })", ['a_one', 'a_other'], []],
  [`t(\`common:colours.\${name}\`)`, ['colours.red'], []],
  [`t(\`common:colours.\${name}\`)`, [], ['No English text: common:colours.…']],
  ["t('common:a', 'A'); t('common:a', 'B')", [], ['Several English texts: common:a']],
  ['', ['gone'], ['Unused text: gone']],
])('the code %s with the stored texts %j gets the errors %j', (source, texts, expected) => {
  expect(problems(source, ...texts)).toEqual(expected)
})

it('the keyPrefix of useTranslation is added to the text keys of its component', () => {
  const source = (call: string) => `
    const COLOURS = { keyPrefix: 'colours' }
    function Red() { const { t } = useTranslation('common', COLOURS); return <b>{${call}}</b> }
    function Other() { const { t } = useTranslation(); return t('common:colours.red', 'Red') }`
  expect(problems(source("t('red', 'Red')"))).toEqual([])
  expect(problems(source("t('red', 'Crimson')"))).toEqual(['Several English texts: common:colours.red'])
  expect(problems(source("t('blue')"))).toEqual(['No English text: common:colours.blue'])
})
