// Runs the client with hot reload, and the local server behind it.
import { install, root, run } from './install.mjs'

install()
const { createServer } = await import('vite')
const port = Number(process.env.PORT ?? 4000)
const vite = `${root}node_modules/vite/bin/vite.js`
const steps = [
  ['scripts/checkDeployments.mjs'],
  ['scripts/generateGraphql.mjs'],
  [vite, 'build', '--ssr', 'server/main.ts', '--outDir', 'dist/server', '--logLevel', 'warn'],
]
for (const step of steps) if (!run(process.execPath, ...step)) process.exit(1)

// The client uses the usual port, which links in emails point to. The server runs on the next one.
process.env.ROOT_URL ??= `http://localhost:${port}`
process.env.PORT = String(port + 1)
await import('../dist/server/main.js')

const target = `http://127.0.0.1:${port + 1}`
const client = await createServer({
  root,
  server: {
    port,
    strictPort: true,
    proxy: {
      '/graphql': { target, ws: true },
      '^/(api|upload|files|images/search|places|locales|outbox|payments)([/?]|$)': { target },
    },
  },
})
await client.listen().catch(({ message }) => {
  console.error(message)
  process.exit(1)
})
console.log(`The client is at http://localhost:${port}`)
