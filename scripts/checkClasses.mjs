// A class belongs to the one style sheet whose rules begin with it. A style sheet that some page has brought stays, so that
// what two of them say of a class mixes everywhere from then on. Others name the class only inside one of their own
// (`.my-screen .button`), never on the same element.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { transform } from 'lightningcss'

/** The parts of a selector, element by element. */
function elementsOf(selector) {
  const elements = [[]]
  for (const part of selector) {
    if (part.type === 'combinator') elements.push([])
    else elements.at(-1).push(part)
  }
  return elements
}

const classesOf = (element) => element.filter(({ type }) => type === 'class').map(({ name }) => name)

/** The class with which a selector begins; several where it begins with a choice of them, `:is(.one, .other) p`. */
function beginningOf(selector) {
  const [first, ...rest] = selector
  if (!first) return []
  if (first.type === 'class') return [first.name]
  return first.kind === 'is' || first.kind === 'where' ? first.selectors.flatMap(beginningOf) : beginningOf(rest)
}

/** A frame is known by what it holds, `.modal-panel:has(> .my-form)`, and belongs to somebody else. */
const isFrame = (selector) => elementsOf(selector)[0].some(({ kind }) => kind === 'has')

/** What a style sheet says, selector by selector: with which classes it begins, and which stand on one element. */
function readSelectors(file, source) {
  const selectors = []
  function read(rules, outer) {
    for (const { type, value } of rules) {
      if (type !== 'style') {
        read(value?.rules ?? [], outer)
        continue
      }
      const place = `${file}:${value.loc.line + 1}`
      for (const selector of value.selectors) {
        const elements = elementsOf(selector).map((element) => [
          ...(element.some((part) => part.type === 'nesting') ? (outer ?? []) : []),
          ...classesOf(element),
        ])
        selectors.push({ file, place, elements, beginning: outer || isFrame(selector) ? [] : beginningOf(selector) })
        read(value.rules, elements.at(-1))
      }
    }
  }
  transform({ filename: file, code: Buffer.from(source), visitor: { StyleSheet: ({ rules }) => void read(rules) } })
  return selectors
}

/** Everything that is wrong with the style sheets, given by their names, a line each. */
export function checkClasses(sheets) {
  const selectors = Object.entries(sheets).flatMap(([file, source]) => readSelectors(file, source))
  /** By class: the style sheets to which it belongs, each with the first place. */
  const homes = new Map()
  for (const { beginning, file, place } of selectors)
    for (const name of beginning) homes.set(name, new Map([...(homes.get(name) ?? []), [file, homes.get(name)?.get(file) ?? place]]))

  const shared = [...homes]
    .filter(([, places]) => places.size > 1)
    .map(([name, places]) => `.${name} has several style sheets: ${[...places.values()].join(', ')}`)
  const borrowed = selectors.flatMap(({ elements, file, place }) =>
    elements
      .filter((names) => names.some((name) => homes.get(name)?.has(file)))
      .flat()
      .filter((name) => homes.get(name)?.has(file) === false)
      .map((name) => `.${name} stands on an element of ${place}, and belongs to ${[...homes.get(name).values()][0]}`),
  )
  return [...new Set([...shared, ...borrowed])]
}

function main() {
  const root = fileURLToPath(new URL('..', import.meta.url))
  const names = ['qv-web', 'editor'].flatMap((room) => readdirSync(join(root, room), { recursive: true }).map((name) => join(room, name)))
  const files = names.filter((name) => name.endsWith('.css'))
  const problems = checkClasses(Object.fromEntries(files.map((name) => [name, readFileSync(join(root, name), 'utf8')])))
  for (const problem of problems) console.error(problem)
  console.log(`${files.length} style sheets, ${problems.length} problems`)
  process.exitCode = problems.length > 0 ? 1 : 0
}

if (process.argv[1] === fileURLToPath(import.meta.url)) main()
