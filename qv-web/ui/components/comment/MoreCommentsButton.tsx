import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { useErrorToast } from '../generic/useErrorToast'

export function MoreCommentsButton({ fetchOlder }: { fetchOlder(): Promise<unknown> }) {
  const [isLoading, setIsLoading] = useState(false)
  const showError = useErrorToast()

  async function load() {
    setIsLoading(true)
    await fetchOlder().catch(showError)
    setIsLoading(false)
  }
  return (
    <Button variant="quiet" size="small" className="more-comments-link" loading={isLoading} onClick={load}>
      View previous comments
    </Button>
  )
}
