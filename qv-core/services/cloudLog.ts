import { AwsClient } from 'aws4fetch'
import type { CloudCredentials } from './logger'

interface LogEvent {
  timestamp: number
  message: string
}

const UPLOAD_INTERVAL = 5000
/** Batch size in bytes. The service accepts 1 MB per request, including some overhead for each event. */
const MAX_UPLOAD = 900_000

/** Opens a log stream and returns a function that writes to it. Records are uploaded in order, in batches. */
export async function openCloudLog({ region, ...credentials }: CloudCredentials, logGroupName: string, logStreamName: string) {
  const client = new AwsClient({ ...credentials, region, service: 'logs' })
  const call = async (action: string, body: object) => {
    const response = await client.fetch(`https://logs.${region}.amazonaws.com/`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-amz-json-1.1', 'X-Amz-Target': `Logs_20140328.${action}` },
      body: JSON.stringify(body),
    })
    const reply = await response.text()
    if (!response.ok && !reply.includes('ResourceAlreadyExistsException')) throw new Error(`${action}: ${reply}`)
  }
  await call('CreateLogGroup', { logGroupName })
  await call('PutRetentionPolicy', { logGroupName, retentionInDays: 60 })
  await call('CreateLogStream', { logGroupName, logStreamName })

  let waiting: LogEvent[] = []

  async function upload() {
    const batches: LogEvent[][] = []
    let size = MAX_UPLOAD
    for (const event of waiting) {
      const length = event.message.length * 3 + 26
      size += length
      if (size > MAX_UPLOAD) {
        batches.push([])
        size = length
      }
      batches.at(-1)?.push(event)
    }
    waiting = []
    for (const logEvents of batches) await call('PutLogEvents', { logGroupName, logStreamName, logEvents }).catch(() => undefined)
  }

  return (event: LogEvent) => {
    if (waiting.push(event) === 1) setTimeout(upload, UPLOAD_INTERVAL)
  }
}
