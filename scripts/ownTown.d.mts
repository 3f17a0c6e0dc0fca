export const TOWN_FILE: string
export function readTown(): unknown
