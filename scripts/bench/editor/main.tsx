import { createRoot } from 'react-dom/client'
import FullEditor from '../../../editor/index'
import '../../../qv-web/ui/dsc/style/base.css'

const sentence = 'The **east bank** is done, and thirty-four people, one *very* patient dog and the first kingfisher were there. '
const chapter = (number: number) => `## Chapter ${number}

${sentence.repeat(3)}

![A river](/river.svg?${number})

${sentence.repeat(4)}

* ${sentence}
* ${sentence}
  * [A plan](https://example.org/${number})

| Spot | pH | Worms |
|----|:---:|---:|
${'| Old mill | 6.4 | 12 |\n'.repeat(6)}
${sentence.repeat(2)}

`

let text = ''
for (let number = 1; text.length < 50_000; number++) text += chapter(number)

// Serializes the text on every change, as the forms of the application do.
let written = ''
createRoot(document.getElementById('root')!).render(
  <FullEditor
    defaultValue={text}
    menuType="full"
    onChange={(getMarkdown) => {
      written = getMarkdown()
    }}
  />,
)
Object.assign(window, { lengthOfText: () => written.length || text.length })
