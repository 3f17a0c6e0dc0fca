export const INSTANCE_FILE: string
export function readInstanceConfig(): unknown
