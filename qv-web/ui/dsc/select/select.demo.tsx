import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client'
import { ApolloProvider } from '@apollo/client/react'
import { useState } from 'react'
import { of } from 'rxjs'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { EditScreenSelectOne } from './EditScreenSelectOne'
import { EditScreenTagSelect } from './EditScreenTagSelect'
import { ModalSelect } from './ModalSelect'
import { ModalValueSelect } from './ModalValueSelect'
import { SearchBoxCards } from './SearchBoxCards'
import { SearchLoader } from './SearchLoader'

const REPEATS = { weekly: 'Every week', monthly: 'Every month', never: 'Only once' }
const REPEAT_OPTIONS = ['weekly', 'monthly', 'never'] as const
const SCALES = [
  { display: 'One to five', value: { min: 1, max: 5 } },
  { display: 'Percent', value: { min: 0, max: 100 } },
]
const PARTS = [
  { text: 'Group', value: 'group' },
  { text: 'Book', value: 'book' },
  { text: 'Chapter', value: 'chapter' },
]

const GROUPS = ['River Commons', 'Night Choir', 'Field Notes'].map((full_name, index) => ({
  __typename: 'Group',
  _id: String(index),
  profile: { full_name, short_bio: 'We meet on Saturdays.', picture: null },
}))

const client = new ApolloClient({
  cache: new InMemoryCache(),
  link: new ApolloLink(({ variables: { searchQuery } }) =>
    of({ data: { listGroups: GROUPS.filter(({ profile }) => profile.full_name.toLowerCase().includes(searchQuery.toLowerCase())) } }),
  ),
})

function Selects() {
  const [repeat, setRepeat] = useState<keyof typeof REPEATS | ''>('weekly')
  const [scale, setScale] = useState<(typeof SCALES)[number]['value']>()
  const [parts, setParts] = useState(['group'])
  const [filter, setFilter] = useState('')
  const [group, setGroup] = useState({})
  return (
    <>
      <Specimens title="A list in a modal">
        <Specimen wide name="ModalSelect, clearable">
          <ModalSelect
            title="Repeats"
            prompt="Choose"
            options={REPEAT_OPTIONS}
            displayValues={REPEATS}
            value={repeat}
            onChange={setRepeat}
            clearable
          />
        </Specimen>
        <Specimen wide name="ModalValueSelect">
          <div>
            <ModalValueSelect title="Scale" prompt="Choose a scale" options={SCALES} value={scale} onChange={setScale} />
          </div>
        </Specimen>
      </Specimens>
      <Specimens title="The platform's own list">
        <Specimen wide name="EditScreenTagSelect">
          <EditScreenTagSelect
            target="displayReference"
            options={PARTS}
            selected={parts}
            handleAddToList={(_, value) => setParts([...parts, value])}
            handleRemoveFromList={(_, value) => setParts(parts.filter((part) => part !== value))}
          />
        </Specimen>
        <Specimen wide name="EditScreenSelectOne">
          <EditScreenSelectOne
            target="defaultFilter"
            options={PARTS}
            selected={filter}
            handleChange={({ target }) => setFilter(target.value)}
          />
        </Specimen>
      </Specimens>
      <Specimens title="SearchBoxCards and SearchLoader">
        <Specimen wide name="groups; one can be chosen">
          <ApolloProvider client={client}>
            <SearchBoxCards type="groups" placeholderText="Find a group" checkbox moveItem={group} onSelect={setGroup} renderNoResults />
          </ApolloProvider>
        </Specimen>
        <Specimen wide name="searching">
          <SearchLoader loading size={180} />
        </Specimen>
      </Specimens>
    </>
  )
}

export default { title: 'Selects', component: Selects } satisfies DesignSection
