// Finds every translation key in the code that has no English text, and every text in texts/en that nobody uses.
// A text stands at its call, t('common:key', 'English'), or in texts/en under its key without "common:". A key that is
// put together, `common:colours.${name}`, counts as every key that begins like it.
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'

const TRANSLATORS = new Set(['t', 'translate'])
const PLURAL = /_(zero|one|two|few|many|other)$/

const calledName = ({ expression }) => (ts.isPropertyAccessExpression(expression) ? expression.name.text : expression.getText())

/** Whether English stands at the translation call whose first argument the node belongs to. */
function hasEnglish(node) {
  for (let child = node; child.parent; child = child.parent) {
    const { parent } = child
    if (ts.isCallExpression(parent) && TRANSLATORS.has(calledName(parent))) {
      const options = parent.arguments[1]
      if (parent.arguments[0] !== child || !options) return false
      return (
        !ts.isObjectLiteralExpression(options) || options.properties.some((option) => option.name?.getText().startsWith('defaultValue'))
      )
    }
    // <Trans i18nKey="common:key">English</Trans>
    if (ts.isJsxAttribute(parent) && parent.name.getText() === 'i18nKey') {
      const element = parent.parent.parent
      return ts.isJsxOpeningElement(element) || parent.parent.properties.some((attribute) => attribute.name?.getText() === 'defaults')
    }
    if (ts.isStatement(parent)) return false
  }
  return false
}

/** The keys in a file: `key` is the whole key, or the beginning of one that is put together. */
export function findKeys(name, source) {
  const keys = []
  const file = ts.createSourceFile(name, source, ts.ScriptTarget.Latest, true, name.endsWith('x') ? ts.ScriptKind.TSX : ts.ScriptKind.TS)
  const visit = (node) => {
    const isWhole = ts.isStringLiteralLike(node)
    const text = isWhole ? node.text : ts.isTemplateExpression(node) ? node.head.text : ''
    if (/^common:\S+$/.test(text)) {
      const { line } = file.getLineAndCharacterOfPosition(node.getStart())
      keys.push({ key: text.slice('common:'.length), isWhole, hasEnglish: hasEnglish(node), place: `${name}:${line + 1}` })
    }
    ts.forEachChild(node, visit)
  }
  visit(file)
  return keys
}

/** Everything that is wrong, a line each. */
export function checkTexts(keys, texts) {
  const known = new Set(texts.flatMap((text) => [text, text.replace(PLURAL, '')]))
  const withEnglish = new Set(keys.filter((found) => found.hasEnglish).map((found) => found.key))
  const beginnings = keys.filter((found) => !found.isWhole).map((found) => found.key)
  const used = new Set(keys.map((found) => found.key))

  const missing = keys.filter(({ key, isWhole }) => {
    if (withEnglish.has(key)) return false
    return isWhole ? !known.has(key) : !texts.some((text) => text.startsWith(key))
  })
  const unused = texts.filter(
    (text) => !used.has(text) && !used.has(text.replace(PLURAL, '')) && !beginnings.some((beginning) => text.startsWith(beginning)),
  )
  return [
    ...missing.map(({ key, isWhole, place }) => `No English text: common:${key}${isWhole ? '' : '…'} (${place})`),
    ...unused.map((text) => `Nobody uses: ${text} (texts/en)`),
  ]
}

function main() {
  const root = fileURLToPath(new URL('..', import.meta.url))
  const keys = ['qv-core', 'qv-web', 'editor', 'embed', 'workers'].flatMap((folder) => {
    let names = []
    try {
      names = readdirSync(join(root, folder), { recursive: true })
    } catch {
      // Not every folder is there from the beginning.
    }
    return names
      .filter((name) => /\.tsx?$/.test(name) && !/\.test\.tsx?$|(^|\/)generated\//.test(name))
      .flatMap((name) => {
        const path = join(root, folder, name)
        const source = readFileSync(path, 'utf8')
        return source.includes('common:') ? findKeys(relative(root, path), source) : []
      })
  })
  const texts = readdirSync(join(root, 'texts/en')).flatMap((name) =>
    Object.keys(JSON.parse(readFileSync(join(root, 'texts/en', name), 'utf8'))),
  )
  const problems = checkTexts(keys, texts)
  for (const problem of problems) console.error(problem)
  console.log(`${new Set(keys.map((found) => found.key)).size} translation keys, ${problems.length} problems`)
  process.exitCode = problems.length > 0 ? 1 : 0
}

if (process.argv[1] === fileURLToPath(import.meta.url)) main()
