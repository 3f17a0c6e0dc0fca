// What is used of the library. Imported as a whole it would bring its recorder and tracer too.
export { init, setUser } from '@sentry/browser'
