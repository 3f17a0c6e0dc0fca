import { readFileSync } from 'node:fs'
import { isObjectType, parse } from 'graphql'
import { test } from 'vitest'
import { buildApi } from '../api'
test('x', () => {
  const schema = buildApi()
  const names = new Set(parse(readFileSync('qv-core/graphql/schema/card.graphql', 'utf8')).definitions.flatMap((d) => ('name' in d && d.name ? [d.name.value] : [])))
  for (const name of names) {
    const type = schema.getType(name)
    if (!isObjectType(type)) continue
    const missing = Object.values(type.getFields()).filter((f) => !f.resolve && !(f as any).subscribe).map((f) => f.name)
    if (missing.length) console.log(name + ': ' + missing.join(' '))
  }
})
