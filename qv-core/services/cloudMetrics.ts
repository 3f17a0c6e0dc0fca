import { AwsClient } from 'aws4fetch'
import type { CloudCredentials } from './logger'

const UPLOAD_INTERVAL = 10_000
/** The service's limit per request. */
const MAX_UPLOAD = 1000

/** Returns a function that publishes counts. They are uploaded in batches every few seconds. */
export function openCloudMetrics({ region, ...credentials }: CloudCredentials, namespace: string) {
  const client = new AwsClient({ ...credentials, region, service: 'monitoring' })
  let waiting: Array<Record<string, string>> = []

  function upload() {
    const counts = waiting
    waiting = []
    for (let start = 0; start < counts.length; start += MAX_UPLOAD) {
      const body = new URLSearchParams({ Action: 'PutMetricData', Version: '2010-08-01', Namespace: namespace })
      counts.slice(start, start + MAX_UPLOAD).forEach((count, index) => {
        for (const [key, value] of Object.entries(count)) body.set(`MetricData.member.${index + 1}.${key}`, value)
      })
      const request = { method: 'POST', headers: { 'Content-Type': 'application/x-www-form-urlencoded' }, body: String(body) }
      client.fetch(`https://monitoring.${region}.amazonaws.com/`, request).catch(() => undefined)
    }
  }

  return (name: string, value: number, dimensions: string[]) => {
    const named = dimensions.flatMap((dimension, index) => [
      [`Dimensions.member.${index + 1}.Name`, `value-${index + 1}`],
      [`Dimensions.member.${index + 1}.Value`, dimension],
    ])
    const count = { MetricName: name, Value: String(value), Unit: 'Count', Timestamp: new Date().toISOString() }
    if (waiting.push({ ...count, ...Object.fromEntries(named) }) === 1) setTimeout(upload, UPLOAD_INTERVAL)
  }
}
