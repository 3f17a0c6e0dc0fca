export const SAMPLE_PASSWORD: string
export function startSystem(folder: string): Promise<{ address: string; stop(): Promise<void> }>

export function runServer(
  file: string,
  data: string,
  settings?: Record<string, string>,
): Promise<{ address: string; server: import('node:child_process').ChildProcess } | false>
