// Builds the system and runs it, with the sample town when nothing else is set.
import './build.mjs'

await import('../dist/server/main.js')
