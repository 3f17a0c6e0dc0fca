import { getPlatform, isNativePlatform } from './phoneShell'

const LEVELS = ['error', 'warn', 'info', 'debug'] as const
export type LogLevel = (typeof LEVELS)[number]

/** Short-lived credentials for writing logs and metrics, passed to the client at runtime. */
export interface CloudCredentials {
  accessKeyId: string
  secretAccessKey: string
  sessionToken?: string
  region: string
}

interface LoggerSettings {
  service: string
  stack: 'client'
  env?: string
  domain?: string
  baseLogLevel?: LogLevel
  awsAccessKeyId?: string
  awsSecretKey?: string
  awsSessionToken?: string
  awsRegion?: string
}

type Write = (level: LogLevel, filename: string, values: unknown[]) => void

/** Undefined until `loggerInit` has run; earlier lines are dropped. */
let write: Write | undefined

/** The day of the start. The stream doesn't change at midnight. */
const streamDate = new Date().toISOString().slice(0, 10)

/** Splits the arguments of a log call into message, stack trace and further data. */
export function getLoggerArgs([first, ...data]: unknown[]) {
  const { message, stack } = Object(first) as Partial<Error>
  return { message: message || (first ?? ''), data, stackTrace: stack ?? '' }
}

type LogRecord = ReturnType<typeof getLoggerArgs> & Record<string, unknown>

const serializeError = (_key: string, value: unknown) =>
  value instanceof Error ? { name: value.name, message: value.message, stack: value.stack } : value

function toJson(record: LogRecord): string {
  try {
    return JSON.stringify(record, serializeError)
  } catch {
    // The data has circular references or can't be serialized.
    return JSON.stringify({ ...record, message: String(record.message), data: record.data.map(String) })
  }
}

export function loggerInit(settings: LoggerSettings) {
  const { service, stack, env = 'development', domain, baseLogLevel = 'debug' } = settings
  const { awsAccessKeyId: accessKeyId, awsSecretKey: secretAccessKey, awsSessionToken: sessionToken, awsRegion: region } = settings
  const cloud =
    accessKeyId && secretAccessKey && region
      ? import('./cloudLog').then(({ openCloudLog }) =>
          openCloudLog({ accessKeyId, secretAccessKey, sessionToken, region }, `/elk/${domain || env}/${stack}`, streamDate),
        )
      : undefined
  cloud?.catch((error) => console.warn('Logging to the console only', error))

  write = (level, filename, values) => {
    if (LEVELS.indexOf(level) > LEVELS.indexOf(baseLogLevel)) return
    const { message, data, stackTrace } = getLoggerArgs(values)
    const shell = { isNativePlatform: isNativePlatform(), platform: getPlatform() }
    const record = toJson({ level, message, filename, stack, service, data, stackTrace, ...shell })
    console[level](record)
    const timestamp = Date.now()
    cloud?.then((log) => log({ timestamp, message: record })).catch(() => undefined)
  }
}

/** A logger for one file, whose name is added to its records. */
export class Logger {
  constructor(readonly filename: string) {}

  debug = (...values: unknown[]) => this.write('debug', values)
  info = (...values: unknown[]) => this.write('info', values)
  warn = (...values: unknown[]) => this.write('warn', values)
  error = (...values: unknown[]) => this.write('error', values)
  metrics = (...values: unknown[]) => this.write('info', values)

  private write(level: LogLevel, values: unknown[]) {
    try {
      write?.(level, this.filename, values)
    } catch {
      // Logging must never throw, not even for a value that can't be read.
    }
  }
}

export const logger = (name: string) => new Logger(name)
