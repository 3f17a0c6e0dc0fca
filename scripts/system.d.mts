export const SAMPLE_PASSWORD: string
export function startSystem(folder: string): Promise<{ address: string; stop(): Promise<void> }>
