import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { useFailureToast } from '../generic/useFailureToast'

export function MoreCommentsButton({ fetchOlder }: { fetchOlder(): Promise<unknown> }) {
  const [isLoading, setIsLoading] = useState(false)
  const sayFailure = useFailureToast()

  async function load() {
    setIsLoading(true)
    await fetchOlder().catch(sayFailure)
    setIsLoading(false)
  }
  return (
    <Button variant="quiet" size="small" className="more-comments-link" loading={isLoading} onClick={load}>
      View previous comments
    </Button>
  )
}
