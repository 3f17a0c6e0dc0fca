// Checks that each CSS class belongs to a single style sheet: only there may selectors start with it. Style sheets stay loaded when the
// user navigates, so two of them that style the same class would affect each other everywhere. Other style sheets may only refer to the
// class inside one of their own (`.my-screen .button`), never on the same element.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { transform } from 'lightningcss'

/** Splits a selector into its compound selectors. */
function elementsOf(selector) {
  const elements = [[]]
  for (const part of selector) {
    if (part.type === 'combinator') elements.push([])
    else elements.at(-1).push(part)
  }
  return elements
}

const classesOf = (element) => element.filter(({ type }) => type === 'class').map(({ name }) => name)

/** The first class in a selector, or several for a list such as `:is(.one, .other) p`. */
function leadingClasses(selector) {
  const [first, ...rest] = selector
  if (!first) return []
  if (first.type === 'class') return [first.name]
  return first.kind === 'is' || first.kind === 'where' ? first.selectors.flatMap(leadingClasses) : leadingClasses(rest)
}

/**
 * Whether the selector styles a container by its content, as in `.modal-panel:has(> .my-form)`. Any style sheet may do that, even if the
 * container's class belongs to another one.
 */
const hasContentCondition = (selector) => elementsOf(selector)[0].some(({ kind }) => kind === 'has')

/** All selectors of a style sheet. `elements` has the classes of each element in the selector, `leading` the first of them. */
function readSelectors(file, source) {
  const selectors = []
  function read(rules, outer) {
    for (const { type, value } of rules) {
      if (type !== 'style') {
        read(value?.rules ?? [], outer)
        continue
      }
      const line = `${file}:${value.loc.line + 1}`
      for (const selector of value.selectors) {
        const elements = elementsOf(selector).map((element) => [
          ...(element.some((part) => part.type === 'nesting') ? (outer ?? []) : []),
          ...classesOf(element),
        ])
        selectors.push({ file, line, elements, leading: outer || hasContentCondition(selector) ? [] : leadingClasses(selector) })
        read(value.rules, elements.at(-1))
      }
    }
  }
  transform({ filename: file, code: Buffer.from(source), visitor: { StyleSheet: ({ rules }) => void read(rules) } })
  return selectors
}

/** Returns one line for each problem in the style sheets, which are passed by name. */
export function checkClasses(sheets) {
  const selectors = Object.entries(sheets).flatMap(([file, source]) => readSelectors(file, source))
  /** By class and style sheet, the line of the first selector in which the class comes first. */
  const owners = new Map()
  for (const { leading, file, line } of selectors)
    for (const name of leading) owners.set(name, new Map([...(owners.get(name) ?? []), [file, owners.get(name)?.get(file) ?? line]]))

  const severalOwners = [...owners]
    .filter(([, lines]) => lines.size > 1)
    .map(([name, lines]) => `.${name} is styled in several style sheets: ${[...lines.values()].join(', ')}. Rename one of the classes.`)
  const combined = selectors.flatMap(({ elements, file, line }) =>
    elements
      .filter((names) => names.some((name) => owners.get(name)?.has(file)))
      .flat()
      .filter((name) => owners.get(name)?.has(file) === false)
      .map(
        (name) => `${line} styles an element by .${name}, which belongs to ${[...owners.get(name).values()][0]}. Give it another class.`,
      ),
  )
  return [...new Set([...severalOwners, ...combined])]
}

function main() {
  const root = fileURLToPath(new URL('..', import.meta.url))
  const names = ['qv-web', 'editor'].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true }).map((name) => join(folder, name)),
  )
  const files = names.filter((name) => name.endsWith('.css'))
  const problems = checkClasses(Object.fromEntries(files.map((name) => [name, readFileSync(join(root, name), 'utf8')])))
  for (const problem of problems) console.error(problem)
  console.log(`${files.length} style sheets, ${problems.length} problems`)
  process.exitCode = problems.length > 0 ? 1 : 0
}

if (process.argv[1] === fileURLToPath(import.meta.url)) main()
