import { isEnter } from 'qv-core/utilities/useOutgoingText'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { DocumentIcon, TrashIcon } from '../../../dsc/icons'
import { CountedTextArea } from '../../../dsc/input/CountedTextArea'
import { SelectField } from '../../../dsc/input/SelectField'
import { TextField } from '../../../dsc/input/TextField'
import { Row } from '../../../dsc/list/Row'
import { ImageDropZoneUploader } from '../../../dsc/upload/ImageDropZoneUploader'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import './createForm.css'
import { useDraftState } from '../../editing/FormDraft'
import type { NewPostFormProps } from './newPostFormProps'
import { FIELDS_OF_STUDY, PUBLICATION_TYPES } from './researchChoices'

const EMPTY = {
  title: '',
  date: '',
  mediaIcon: '',
  category: '',
  journalName: '',
  organization: '',
  publicationType: '',
  issue: '',
  abstract: '',
  fileURL: '',
  fileName: '',
}
type Research = typeof EMPTY
type Name = keyof Research

/** The fields about the publication that are stored as metadata. */
const META: Name[] = ['category', 'journalName', 'organization', 'publicationType', 'issue', 'date', 'abstract', 'fileURL']

/** Attaches a scientific publication to the post. */
export default function CreateResearchForm({ submit, isSending, ...props }: NewPostFormProps) {
  const { t } = useTranslation()
  const [state, setState] = useDraftState<Research>('paper', { ...EMPTY, title: props.title ?? '' })
  /** The last entry is the name that is still being typed. */
  const [authors, setAuthors] = useDraftState<string[]>('authors', [''])
  const change = (changes: Partial<Research>) => setState((current) => ({ ...current, ...changes }))
  const fieldOf = (name: Name) => ({ name, value: state[name], onChange: (value: string) => change({ [name]: value }) })

  const create = () =>
    submit({
      title: state.title,
      mediaIcon: state.mediaIcon || undefined,
      meta: [
        ...META.map((name) => ({ name, value: state[name] })),
        { name: 'authors', values: authors.filter((author) => author.trim()) },
        { name: 'tags', values: [] },
      ],
    })

  return (
    <div className="create-form">
      <h3>{t('common:create_research', 'Create Research')}</h3>
      <Select {...fieldOf('publicationType')} label="Select Type of Publication" empty="Select Type..." options={PUBLICATION_TYPES} />
      <Select {...fieldOf('category')} label="Select Field of Study" empty="Select Field..." options={FIELDS_OF_STUDY} />
      <h4>Publication Info</h4>
      <Line {...fieldOf('title')} label="Article/Paper Title" placeholder="Article/Paper Title..." />
      <Line {...fieldOf('journalName')} label="Journal/Publication Name" placeholder="Journal/Publication Name..." />
      <Line {...fieldOf('date')} label="Issue Date" placeholder="Date of Issue..." />
      <Line {...fieldOf('issue')} label="Issue Number" placeholder="Issue Number...ex. Vol II, No. 234" />
      <Authors authors={authors} onChange={setAuthors} />
      <Line {...fieldOf('organization')} label="Organization/University" placeholder="Organization/University..." />
      <CountedTextArea
        title="Abstract"
        name="abstract"
        maxCharacter={550}
        placeholder="Abstract..."
        value={state.abstract}
        handleChange={({ target }) => change({ abstract: target.value })}
      />
      <DocumentUpload name={state.fileName} onUpload={change} />
      <Field label="Thumbnail Image">
        <ImageDropZoneUploader currentImage={state.mediaIcon} target="mediaIcon" handleUpdateState={change} />
      </Field>
      <Button className="create-form-submit" loading={isSending} onClick={create}>
        {t('common:global.verbs.create', 'Create')}
      </Button>
    </div>
  )
}

const Field = ({ label, children }: { label: string; children: ReactNode }) => (
  <div role="group" aria-label={label}>
    <p className="field-label">{label}</p>
    {children}
  </div>
)

const Line = (props: ComponentProps<typeof TextField>) => <TextField {...props} maxLength={256} autoComplete="off" />

interface SelectProps extends ComponentProps<typeof SelectField> {
  /** The label for no selection. */
  empty: string
  options: readonly string[]
}

const Select = ({ empty, options, ...field }: SelectProps) => (
  <SelectField {...field}>
    <option value="">{empty}</option>
    {options.map((option) => (
      <option key={option}>{option}</option>
    ))}
  </SelectField>
)

function Authors({ authors, onChange }: { authors: readonly string[]; onChange(authors: string[]): void }) {
  const { t } = useTranslation()
  const added = authors.slice(0, -1)
  const name = authors.at(-1) ?? ''
  const add = () => name && onChange([...authors, ''])
  return (
    <div>
      <Line
        name="currentAuthor"
        label="Authors"
        placeholder="Author Name..."
        value={name}
        onChange={(text) => onChange([...added, text])}
        onKeyDown={(event) => isEnter(event) && add()}
        button={
          <Button variant="secondary" disabled={!name} onClick={add}>
            Add Author
          </Button>
        }
      />
      {added.length > 0 && (
        <ul>
          {added.map((author, index) => (
            <Row
              key={`${index} ${author}`}
              element="li"
              end={
                <IconButton
                  label={`${t('common:global.verbs.remove', 'Remove')} ${author}`}
                  onClick={() => onChange(authors.toSpliced(index, 1))}
                >
                  <TrashIcon />
                </IconButton>
              }
            >
              <strong dir="auto">{author}</strong>
            </Row>
          ))}
        </ul>
      )}
    </div>
  )
}

interface DocumentUploadProps {
  name: string
  onUpload(file: Pick<Research, 'fileURL' | 'fileName'>): void
}

function DocumentUpload({ name, onUpload }: DocumentUploadProps) {
  const [percent, setPercent] = useState<number>()
  const { handleFileSelect, isLoading, error } = useFileUpload({
    fileType: 'application/*',
    options: { onProgress: ({ totalPercent }) => setPercent(totalPercent) },
    onUpload: (url, _chosen, result) => onUpload({ fileURL: url!, fileName: [result].flat()[0].filename }),
  })
  return (
    <Field label="Click here to upload a document">
      <Button variant="secondary" icon={<DocumentIcon size={18} />} loading={isLoading} onClick={handleFileSelect}>
        {name || 'Document'}
      </Button>
      {error ? <p role="alert">{error.message}</p> : percent !== undefined && <p>{`${percent} % uploaded ${name}`}</p>}
    </Field>
  )
}
