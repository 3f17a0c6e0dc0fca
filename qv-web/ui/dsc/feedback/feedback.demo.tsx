import { useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { EmptyState } from './EmptyState'
import { FadeInOut } from './FadeInOut'
import { LoaderBar } from './LoaderBar'
import { LoadFailure } from './LoadFailure'
import { LoadingIndicator } from './LoadingIndicator'
import { ProgressBar } from './ProgressBar'

function LoaderBars() {
  const [isLoading, setLoading] = useState(false)
  const [error, setError] = useState<Error>()
  const load = (outcome?: Error) => {
    setError(undefined)
    setLoading(true)
    setTimeout(() => {
      setError(outcome)
      setLoading(false)
    }, 2000)
  }
  return (
    <Specimens title="Loader bar, at the top of the window">
      <Button variant="secondary" onClick={() => load()}>
        Load
      </Button>
      <Button variant="secondary" onClick={() => load(new Error('The server gave no answer.'))}>
        Load and fail
      </Button>
      <LoaderBar isLoading={isLoading} error={error} />
    </Specimens>
  )
}

function Fading() {
  const [show, setShow] = useState(true)
  return (
    <Specimens title="Fade">
      <Button variant="secondary" onClick={() => setShow(!show)}>
        {show ? 'Hide' : 'Show'}
      </Button>
      <FadeInOut show={show}>Here today, gone tomorrow.</FadeInOut>
    </Specimens>
  )
}

const Feedback = () => (
  <>
    <Specimens title="Empty, offline and failed">
      <Specimen wide name="LoadFailure">
        <LoadFailure retry={() => new Promise((resolve) => setTimeout(resolve, 1000))} />
      </Specimen>
      <Specimen wide name="nocontent">
        <EmptyState
          type="nocontent"
          declaration="No posts yet"
          instruction="The first one could be yours."
          buttonTitle="Write a post"
          buttonLink="#"
        />
      </Specimen>
      <Specimen wide name="error">
        <EmptyState type="error" declaration="That went wrong" instruction="Have a coffee, then try again." />
      </Specimen>
    </Specimens>
    <Specimens title="Waiting">
      <Specimen wide name="cards">
        <LoadingIndicator count={2} />
      </Specimen>
      <Specimen wide name="rows">
        <LoadingIndicator shape="rows" />
      </Specimen>
      <Specimen name="line">
        <LoadingIndicator shape="line" />
      </Specimen>
    </Specimens>
    <Specimens title="Progress">
      {[0, 40, 100].map((completed) => (
        <Specimen key={completed} wide name={`${completed} %`}>
          <ProgressBar completed={completed} label="Example" />
        </Specimen>
      ))}
    </Specimens>
    <LoaderBars />
    <Fading />
  </>
)

export default { title: 'Loading and empty', component: Feedback } satisfies DesignSection
