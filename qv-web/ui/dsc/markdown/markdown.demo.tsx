import type { MentionParticipant } from 'editor/editorTypes'
import FullEditor, { MinimalEditor } from 'editor/index'
import { type ReactNode, useMemo, useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { MarkdownProvider } from './MarkdownProvider'
import { MarkdownText } from './MarkdownText'
import { filterParticipants } from './useMentionSuggestions'
import { youTube } from './YouTubeEmbed'

const PEOPLE = ['Anna Berg', 'Joanne Smit', 'Noor Bakker', 'Tomás Ortega'].map(
  (display): MentionParticipant => ({ display, id: display, key: display }),
)

const POST = `# We planted 212 alders today

The **east bank** is done. Thirty-four people, one *very* patient dog, and the first ==kingfisher== of the year. Thanks to [@Noor Bakker](qv:userMention:Noor%20Bakker), who wrote the [plan](https://example.org/plan).

- [x] East bank
- [ ] The old mill, __next Saturday__

> Bring gloves.
>
> * Large ones
> * Small ones

| Spot | pH | Worms |
|----|:---:|---:|
| Mill | 6.4 | 12 |
| Weir | **7.1** | 31 |

:::tip
The spades stand behind the shed.
:::

\`\`\`javascript
const trees = rows.reduce((sum, row) => sum + row.alders, 0)
\`\`\`
`

const Paper = ({ children }: { children: ReactNode }) => (
  <div style={{ padding: 20, borderRadius: 'var(--corner-card)', background: 'var(--surface)', boxShadow: 'var(--shadow-card)' }}>
    {children}
  </div>
)

function usePeople() {
  const [search, setSearch] = useState('')
  return { participants: useMemo(() => filterParticipants(PEOPLE, search), [search]), onMentionInput: setSearch }
}

async function uploadImage() {
  await new Promise((resolve) => setTimeout(resolve, 1200))
  return `${location.origin}/picture.svg`
}

function Markdown() {
  const people = usePeople()
  const [text, setText] = useState(POST)
  const [opened, setOpened] = useState({ text: POST, key: 0 })
  return (
    <MarkdownProvider>
      <Specimens>
        <Specimen name="Editor for posts" wide>
          <Paper>
            <FullEditor
              {...people}
              key={opened.key}
              menuType="full"
              defaultValue={opened.text}
              embeds={[youTube]}
              uploadImage={uploadImage}
              onChange={(getMarkdown) => setText(getMarkdown())}
            />
          </Paper>
        </Specimen>
        <Specimen name="The same text on a page" wide>
          <Paper>
            <MarkdownText text={text} />
          </Paper>
        </Specimen>
      </Specimens>
      <Specimens>
        <Specimen name="What is stored" wide>
          <textarea
            aria-label="What is stored"
            value={text}
            rows={8}
            spellCheck={false}
            onChange={(event) => setText(event.target.value)}
            style={{ padding: 12, border: 0, borderRadius: 'var(--corner)', font: '13px / 19px var(--mono)' }}
          />
          <Button variant="secondary" size="small" onClick={() => setOpened({ text, key: opened.key + 1 })}>
            Open in the editor
          </Button>
        </Specimen>
        <Specimen name="Editor for comments" wide>
          <Paper>
            <MinimalEditor {...people} placeholder="Write a comment" />
          </Paper>
        </Specimen>
      </Specimens>
    </MarkdownProvider>
  )
}

export default { title: 'Writing', component: Markdown } satisfies DesignSection
