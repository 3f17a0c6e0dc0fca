// Re-exports only what we use, because importing the whole library would include session replay and tracing.
export { init, setUser } from '@sentry/browser'
