import { createContext, use, useCallback, useEffect, useState } from 'react'

const UploadsContext = createContext<((isGoing: boolean) => void) | undefined>(undefined)

/** Stands around fields with uploads, for a form that has to wait for them. */
export const UploadsProvider = UploadsContext.Provider

/** Whether files are on their way in the fields inside an `UploadsProvider`, and the value for that. */
export function useUploadsBelow() {
  const [uploads, setUploads] = useState(0)
  const report = useCallback((isGoing: boolean) => setUploads((present) => present + (isGoing ? 1 : -1)), [])
  return [uploads > 0, report] as const
}

/** Tells the form around a field that it uploads something. */
export function useUploadReport(isUploading: boolean) {
  const report = use(UploadsContext)
  useEffect(() => {
    if (!isUploading) return
    report?.(true)
    return () => report?.(false)
  }, [isUploading, report])
}
