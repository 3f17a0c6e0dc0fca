// Builds the system and runs it, with the sample town when nothing else is set.
import './build.mjs'

// What reads questions checks each value twice as long for developers.
process.env.NODE_ENV ??= 'production'
await import('../dist/server/main.js')
