import { useCreateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { POSTING_FORM_CARDS } from 'qv-core/rules/postingForms'
import { Button } from '../../dsc/button/Button'
import { useFetchCard } from '../card/useFetchCard'
import { useAction } from '../generic/useAction'
import { POSTING_FORMSPEC_URLS } from './application/PostingApplicationForm'
import './posting.css'

/** Creates the cards that describe the forms for postings, on a platform that has none yet. */
export default function PostingFormSpecGenerator() {
  const job = useFetchCard(POSTING_FORMSPEC_URLS.JOB)
  const volunteer = useFetchCard(POSTING_FORMSPEC_URLS.VOLUNTEER)
  const [createCard] = useCreateCardMutation()
  const [generate, { isRunning, error }] = useAction(
    async () => {
      await Promise.all(POSTING_FORM_CARDS.map((input) => createCard({ variables: { input } })))
      await Promise.all([job.refetch(), volunteer.refetch()])
    },
    { showsError: true },
  )
  const isMissing = [job, volunteer].every(({ data, loading }) => !loading && !data?.cardByUrl)
  return (
    <section className="formspec-generator">
      <h2>Generate Mobilization Form spec</h2>
      <p>
        This will generate default form spec cards with the default fields used in job and volunteer postings. This only needs to be run
        once.
      </p>
      <FormSpecStatus name="Job" url={POSTING_FORMSPEC_URLS.JOB} card={job} />
      <FormSpecStatus name="Volunteer" url={POSTING_FORMSPEC_URLS.VOLUNTEER} card={volunteer} />
      {error && (
        <p role="alert" className="formspec-missing">
          There was an error generating the formspec cards at this time.
        </p>
      )}
      {isMissing && (
        <Button loading={isRunning} onClick={() => generate()}>
          {isRunning ? 'Generating cards...' : 'Generate Posting Formspecs'}
        </Button>
      )}
    </section>
  )
}

interface FormSpecStatusProps {
  name: string
  url: string
  card: ReturnType<typeof useFetchCard>
}

function FormSpecStatus({ name, url, card: { data, loading } }: FormSpecStatusProps) {
  if (loading && !data) return <p>'Fetching {name.toLowerCase()} posting formspec....'</p>
  if (!data?.cardByUrl) return <p className="formspec-missing">{name} Formspec does not exist.</p>
  return (
    <p>
      {name} Formspec already exists <br />
      (url: '{url}')
    </p>
  )
}
