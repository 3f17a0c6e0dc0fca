import { useState } from 'react'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { PlusIcon } from '../icons'
import { DscButton } from './DscButton'
import { HorizontalNavFooter } from './HorizontalNavFooter'
import { HorizontalNavHeader } from './HorizontalNavHeader'
import { HorizontalScrollMenu } from './HorizontalScrollMenu'

const PAGES = ['Title', 'Date and time', '', 'Tickets']
const BOOKS = ['Before you dig', 'Reading a profile', 'Acid, neutral, chalk', 'Worms and friends', 'A year of notes', 'Compost', 'Rain']

function Pagers() {
  const [page, setPage] = useState(1)
  const forward = () => setPage(Math.min(page + 1, PAGES.length - 1))
  return (
    <>
      <Specimens title="A form in steps">
        <Specimen wide name="The third page has neither Skip nor main button.">
          <HorizontalNavHeader currentPage={page} pages={PAGES} skipPage={forward} />
          <HorizontalNavFooter
            currentPage={page}
            pages={PAGES}
            buttonText="Next"
            mainAction={forward}
            goForward={forward}
            goBack={() => setPage(page - 1)}
          />
        </Specimen>
      </Specimens>
      <Specimens title="DscButton">
        <Specimen name="icon">
          <DscButton aria-label="Add">
            <PlusIcon />
          </DscButton>
        </Specimen>
        {(['small', 'medium', 'large'] as const).map((type) => (
          <Specimen key={type} name={type}>
            <DscButton type={type}>Publish</DscButton>
          </Specimen>
        ))}
        <Specimen name="disabled">
          <DscButton type="small" disabled>
            Publish
          </DscButton>
        </Specimen>
      </Specimens>
      <Specimens title="HorizontalScrollMenu">
        <Specimen wide name="drag it, or use the arrows">
          <HorizontalScrollMenu>
            {BOOKS.map((title) => (
              <article
                key={title}
                style={{ width: 170, padding: 'var(--space-5)', borderRadius: 'var(--corner-card)', background: 'var(--primary-soft)' }}
              >
                {title}
              </article>
            ))}
          </HorizontalScrollMenu>
        </Specimen>
      </Specimens>
    </>
  )
}

export default { title: 'Pagers', component: Pagers } satisfies DesignSection
