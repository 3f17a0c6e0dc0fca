// Builds and starts the system, by default with sample data.
import './build.mjs'

// In development mode, GraphQL takes twice as long to validate values.
process.env.NODE_ENV ??= 'production'
await import('../dist/server/main.js')
