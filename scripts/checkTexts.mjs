// Finds translation keys without an English text or with two different ones, and unused texts in texts/en. The English text is either
// passed in the call, t('common:key', 'English'), or stored in texts/en under the key without "common:". A computed key,
// `common:colours.${name}`, stands for all keys with the same beginning. After useTranslation('common', { keyPrefix: 'colours' }), calls
// only contain the rest of the key.
import { readdirSync, readFileSync } from 'node:fs'
import { join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseSync } from 'vite'

const TRANSLATORS = new Set(['t', 'translate'])
const PLURAL = /_(zero|one|two|few|many|other)$/

const isNode = (value) => typeof value?.type === 'string'
const childrenOf = (node) => Object.values(node).flat().filter(isNode)

const calledName = ({ callee }) => callee.property?.name ?? callee.name

const isTranslation = (node) => node?.type === 'CallExpression' && TRANSLATORS.has(calledName(node))

/** The value of a literal text, or undefined. */
function textOf(node) {
  if (node?.type === 'TemplateLiteral') return node.expressions.length === 0 ? node.quasis[0].value.cooked : undefined
  return typeof node?.value === 'string' ? node.value : undefined
}

const nameOf = ({ key, name }) => (key ?? name)?.name ?? key?.value

const isDefault = (option) => nameOf(option)?.startsWith('defaultValue')

/** Whether the innermost node belongs to the key of a translation call that also has an English text. */
function hasEnglish(path) {
  for (let depth = path.length - 1; depth > 0; depth -= 1) {
    const [parent, child] = [path[depth - 1], path[depth]]
    if (isTranslation(parent)) {
      const [key, options] = parent.arguments
      return key === child && options !== undefined && (options.type !== 'ObjectExpression' || options.properties.some(isDefault))
    }
    // <Trans i18nKey="common:key">English</Trans>
    if (parent.type === 'JSXAttribute' && nameOf(parent) === 'i18nKey') {
      const element = path[depth - 2]
      return !element.selfClosing || element.attributes.some((attribute) => nameOf(attribute) === 'defaults')
    }
    if (parent.type.endsWith('Statement')) return false
  }
  return false
}

/** The English text of a translation call, if it is a literal. `parent` is the node that contains the key. */
function englishAt(parent) {
  if (!isTranslation(parent)) return undefined
  const options = parent.arguments[1]
  if (options?.type !== 'ObjectExpression') return textOf(options)
  const defaults = options.properties.filter(isDefault)
  return defaults.map(({ value }) => textOf(value)).join(' / ') || undefined
}

const declarationsIn = ({ body }) => body.flatMap((statement) => (statement.declaration ?? statement).declarations ?? [])

/** The prefix that the nearest useTranslation adds to the keys of a call. */
function prefixAt(path) {
  const constants = new Map(declarationsIn(path[0]).map(({ id, init }) => [id.name, init]))
  for (const scope of path.toReversed()) {
    if (scope.type !== 'BlockStatement') continue
    const hook = declarationsIn(scope).find(({ init }) => init?.type === 'CallExpression' && calledName(init) === 'useTranslation')
    if (!hook) continue
    const options = hook.init.arguments[1]
    const object = options?.type === 'Identifier' ? constants.get(options.name) : options
    return textOf(object?.properties?.find((option) => nameOf(option) === 'keyPrefix')?.value)
  }
}

/** The keys in a file. For a computed key, `key` is its beginning. */
export function findKeys(name, source) {
  const keys = []
  function visit(path) {
    const [parent, node] = [path.at(-2), path.at(-1)]
    const whole = textOf(node)
    const text = whole ?? (node.type === 'TemplateLiteral' ? node.quasis[0].value.cooked : '')
    const prefix = text && isTranslation(parent) && parent.arguments[0] === node && !text.startsWith('common:') && prefixAt(path)
    const key = /^common:\S+$/.test(text) ? text.slice('common:'.length) : prefix && `${prefix}.${text}`
    if (key) {
      const line = source.slice(0, node.start).split('\n').length
      keys.push({
        key,
        isWhole: whole !== undefined,
        hasEnglish: hasEnglish(path),
        english: englishAt(parent),
        location: `${name}:${line}`,
      })
    }
    for (const child of childrenOf(node)) visit([...path, child])
  }
  visit([parseSync(name, source).program])
  return keys
}

/** Returns one line for each problem. */
export function checkTexts(keys, texts) {
  const storedKeys = new Set(texts.flatMap((text) => [text, text.replace(PLURAL, '')]))
  const withEnglish = new Set(keys.filter((found) => found.hasEnglish).map((found) => found.key))
  const beginnings = keys.filter((found) => !found.isWhole).map((found) => found.key)
  const used = new Set(keys.map((found) => found.key))

  const missing = keys.filter(({ key, isWhole }) => {
    if (withEnglish.has(key)) return false
    return isWhole ? !storedKeys.has(key) : !texts.some((text) => text.startsWith(key))
  })
  const unused = texts.filter(
    (text) => !used.has(text) && !used.has(text.replace(PLURAL, '')) && !beginnings.some((beginning) => text.startsWith(beginning)),
  )
  const withLiteral = keys.filter(({ english }) => english !== undefined)
  const ambiguous = [...new Set(withLiteral.map(({ key }) => key))]
    .map((key) => withLiteral.filter((found) => found.key === key))
    .filter((found) => new Set(found.map(({ english }) => english)).size > 1)
  return [
    ...missing.map(
      ({ key, isWhole, location }) =>
        `No English text: common:${key}${isWhole ? '' : '…'} (${location}). Pass it to the call, or add it to texts/en.`,
    ),
    ...ambiguous.map(
      (found) =>
        `Several English texts: common:${found[0].key} (${found.map(({ english, location }) => `"${english}" ${location}`).join(', ')}). Use one of them, or another key.`,
    ),
    ...unused.map((text) => `Unused text: ${text} (texts/en). Remove it.`),
  ]
}

function main() {
  const root = fileURLToPath(new URL('..', import.meta.url))
  const keys = ['qv-core', 'qv-web', 'editor', 'embed', 'workers'].flatMap((folder) => {
    let names = []
    try {
      names = readdirSync(join(root, folder), { recursive: true })
    } catch {
      // Some of the folders may not exist.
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
