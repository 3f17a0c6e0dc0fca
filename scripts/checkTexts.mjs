// Finds every translation key in the code that has no English text or two different ones, and every text in texts/en that
// nobody uses. A text stands at its call, t('common:key', 'English'), or in texts/en under its key without "common:". A key
// that is put together, `common:colours.${name}`, counts as every key that begins like it. Where a component names the
// beginning of its keys, useTranslation('common', { keyPrefix: 'colours' }), the call holds the rest.
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'

const TRANSLATORS = new Set(['t', 'translate'])
const PLURAL = /_(zero|one|two|few|many|other)$/

const calledName = ({ expression }) => (ts.isPropertyAccessExpression(expression) ? expression.name.text : expression.getText())

const isTranslation = (node) => ts.isCallExpression(node) && TRANSLATORS.has(calledName(node))

/** Whether English stands at the translation call whose first argument the node belongs to. */
function hasEnglish(node) {
  for (let child = node; child.parent; child = child.parent) {
    const { parent } = child
    if (isTranslation(parent)) {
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

/** The English at a call whose first argument is the node itself, where it is written out. */
function englishAt({ parent }) {
  if (!isTranslation(parent)) return undefined
  const options = parent.arguments[1]
  if (!options || ts.isStringLiteralLike(options)) return options?.text
  if (!ts.isObjectLiteralExpression(options)) return undefined
  const defaults = options.properties.filter((option) => option.name?.getText().startsWith('defaultValue'))
  return defaults.map((option) => option.initializer?.text).join(' / ') || undefined
}

/** What the nearest useTranslation puts before the keys of a call. */
function prefixAt(node, file) {
  const constants = new Map()
  for (const statement of file.statements)
    if (ts.isVariableStatement(statement))
      for (const { name, initializer } of statement.declarationList.declarations) constants.set(name.getText(), initializer)
  for (let scope = node.parent; scope; scope = scope.parent) {
    if (!ts.isBlock(scope)) continue
    const hook = scope.statements
      .filter(ts.isVariableStatement)
      .flatMap(({ declarationList }) => declarationList.declarations)
      .map(({ initializer }) => initializer)
      .find((initializer) => initializer?.getText().startsWith('useTranslation('))
    if (!hook) continue
    const options = hook.arguments?.[1]
    const object = options && ts.isIdentifier(options) ? constants.get(options.text) : options
    return object?.properties?.find((option) => option.name.getText() === 'keyPrefix')?.initializer.text
  }
}

/** The keys in a file: `key` is the whole key, or the beginning of one that is put together. */
export function findKeys(name, source) {
  const keys = []
  const file = ts.createSourceFile(name, source, ts.ScriptTarget.Latest, true, name.endsWith('x') ? ts.ScriptKind.TSX : ts.ScriptKind.TS)
  function add(node, key, isWhole) {
    const { line } = file.getLineAndCharacterOfPosition(node.getStart())
    keys.push({ key, isWhole, hasEnglish: hasEnglish(node), english: englishAt(node), place: `${name}:${line + 1}` })
  }
  const visit = (node) => {
    const isWhole = ts.isStringLiteralLike(node)
    const text = isWhole ? node.text : ts.isTemplateExpression(node) ? node.head.text : ''
    if (/^common:\S+$/.test(text)) add(node, text.slice('common:'.length), isWhole)
    else if (text && isTranslation(node.parent) && node.parent.arguments[0] === node) {
      const prefix = prefixAt(node, file)
      if (prefix) add(node, `${prefix}.${text}`, isWhole)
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
  const worded = keys.filter(({ english }) => english !== undefined)
  const contradicted = [...new Set(worded.map(({ key }) => key))]
    .map((key) => worded.filter((found) => found.key === key))
    .filter((found) => new Set(found.map(({ english }) => english)).size > 1)
  return [
    ...missing.map(({ key, isWhole, place }) => `No English text: common:${key}${isWhole ? '' : '…'} (${place})`),
    ...contradicted.map(
      (found) => `Several English texts: common:${found[0].key} (${found.map(({ english, place }) => `"${english}" ${place}`).join(', ')})`,
    ),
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
        return /common:|useTranslation/.test(source) ? findKeys(relative(root, path), source) : []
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
