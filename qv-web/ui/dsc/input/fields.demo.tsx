import { useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { SearchIcon } from '../icons'
import { useModal } from '../overlay/useModal'
import { CopyableText } from './CopyableText'
import { CountedTextArea } from './CountedTextArea'
import { CountedTextInput } from './CountedTextInput'
import { DateRangeField } from './DateRangeField'
import { FilledTextField } from './FilledTextField'
import { IncrementStepper } from './IncrementStepper'
import { MultiCustomInput } from './MultiCustomInput'
import { MultiTextInput } from './MultiTextInput'
import { SearchOverlayInput } from './SearchOverlayInput'
import { SelectField } from './SelectField'
import { Slider } from './Slider'
import { TextField } from './TextField'

interface Question {
  prompt: string
}

function QuestionEditor({ state, onChange }: { state: Question; onChange(question: Question): void }) {
  const { closeModal } = useModal()
  const [prompt, setPrompt] = useState(state.prompt)
  function save() {
    onChange({ prompt })
    closeModal()
  }
  return (
    <div style={{ padding: 'var(--space-6)' }}>
      <h3>Question</h3>
      <FilledTextField label="Prompt" value={prompt} onChange={setPrompt} />
      <Button onClick={save}>Save</Button>
    </div>
  )
}

function Fields() {
  const [name, setName] = useState('Noor Bakker')
  const [search, setSearch] = useState('kingfisher')
  const [answers, setAnswers] = useState(['By boat', 'On foot'])
  const [questions, setQuestions] = useState<Question[]>([{ prompt: 'How was the water?' }, { prompt: 'Who counted the stakes?' }])
  const [count, setCount] = useState<number | false>(2)
  const [mood, setMood] = useState(3)
  const [days, setDays] = useState({ startDay: '2026-05-16', endDay: '2026-05-17' })
  const noChange = () => undefined
  return (
    <>
      <Specimens title="Text">
        <Specimen wide name="resting, focused">
          <TextField label="Name" placeholder="Your name" />
        </Specimen>
        <Specimen wide name="with a hint, with what is wrong">
          <TextField label="Password" type="password" hint="At least 8 characters." />
          <TextField label="Email" type="email" defaultValue="noor@" error="This is no email address yet." />
        </Specimen>
        <Specimen wide name="with an icon and a button">
          <TextField placeholder="Code" icon={<SearchIcon size={18} />} button={<Button variant="secondary">Apply</Button>} />
        </Specimen>
        <Specimen wide name="a choice">
          <SelectField label="Country" onChange={noChange}>
            <option>Netherlands</option>
            <option>Portugal</option>
          </SelectField>
        </Specimen>
        <Specimen wide name="counted; empty it to see it refuse">
          <CountedTextInput
            value={name}
            maxCharacter={40}
            maxLength={40}
            showCount
            validateFunc={(text) => text !== ''}
            validateMsg="A name is needed."
            handleChange={({ target }) => setName(target.value)}
          />
        </Specimen>
        <Specimen wide name="disabled">
          <CountedTextInput value="noor@example.org" disabled handleChange={noChange} />
        </Specimen>
        <Specimen wide name="search">
          <SearchOverlayInput value={search} onChange={setSearch} />
        </Specimen>
      </Specimens>
      <Specimens title="Filled, with its label inside">
        <Specimen wide name="empty">
          <FilledTextField label="Title" />
        </Specimen>
        <Specimen wide name="filled">
          <FilledTextField label="Title" defaultValue="Spring clean-up" required />
        </Specimen>
        <Specimen wide name="failed">
          <FilledTextField label="Web address" defaultValue="river" error helperText="That is no web address." />
        </Specimen>
        <Specimen wide name="disabled">
          <FilledTextField label="Group" defaultValue="River Commons" disabled />
        </Specimen>
      </Specimens>
      <Specimens title="Several lines">
        <Specimen wide name="counted">
          <CountedTextArea name="biography" title="About you" placeholder="A sentence or two" maxCharacter={140} />
        </Specimen>
        <Specimen wide name="grows with its text">
          <FilledTextField label="Description" multiline defaultValue="We look after nine kilometres of riverbank, together." />
        </Specimen>
      </Specimens>
      <Specimens title="Numbers">
        <Specimen name="stepper">
          <IncrementStepper value={count} min={0} max={10} onChange={setCount} />
        </Specimen>
        <Specimen name="empty">
          <IncrementStepper onChange={noChange} />
        </Specimen>
        <Specimen name="disabled">
          <IncrementStepper value={3} disabled onChange={noChange} />
        </Specimen>
        <Specimen wide name="slider">
          <Slider value={mood} min={1} max={5} step={0.5} onChange={setMood} />
        </Specimen>
        <Specimen wide name="disabled">
          <Slider value={40} displayValue="40%" disabled onChange={noChange} />
        </Specimen>
      </Specimens>
      <Specimens title="Days and times">
        <Specimen wide name="DateRangeField">
          <DateRangeField value={days} onChange={setDays} />
        </Specimen>
        <Specimen name="a day">
          <TextField type="date" aria-label="Day" defaultValue="2026-05-16" />
        </Specimen>
        <Specimen name="a time">
          <TextField type="time" aria-label="Time" defaultValue="18:30" />
        </Specimen>
        <Specimen name="disabled">
          <TextField type="time" aria-label="Closed" defaultValue="08:00" disabled />
        </Specimen>
      </Specimens>
      <Specimens title="Lists">
        <Specimen wide name="texts">
          <MultiTextInput label="Answers" inputLabels="Answer" buttonText="Add answer" values={answers} onChange={setAnswers} />
        </Specimen>
        <Specimen wide name="entries that are edited in a modal">
          <MultiCustomInput
            label="Questions"
            buttonText="Add question"
            labels={questions.map(({ prompt }) => prompt)}
            state={questions}
            defaultValue={{ prompt: '' }}
            onChange={setQuestions}
            Component={QuestionEditor}
          />
        </Specimen>
      </Specimens>
      <Specimens title="To copy">
        <Specimen wide name="CopyableText">
          <CopyableText text="RIVER-2025" />
        </Specimen>
      </Specimens>
    </>
  )
}

export default { title: 'Fields', component: Fields } satisfies DesignSection
