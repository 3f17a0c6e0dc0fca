import type { ComponentType } from 'react'
import './DesignPage.css'
import { showPointerStates } from './pointerStates'

export interface DesignSection {
  title: string
  component: ComponentType
}

// Components are shown by a file named `<Something>.demo.tsx` in their folder, whose default export is a section of this page.
const files = import.meta.glob<DesignSection>(['../**/*.demo.tsx', '../../components/**/*.demo.tsx'], { import: 'default' })

// A section that fails to load doesn't affect the others.
const loaded = await Promise.allSettled(Object.values(files).map((load) => load()))
const sections = loaded
  .flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []))
  .sort((a, b) => a.title.localeCompare(b.title))

showPointerStates()

const idOf = (title: string) => title.toLowerCase().replaceAll(/\W+/g, '-')

/** A gallery of all components in all states. */
export function DesignPage() {
  return (
    <div className="design-page">
      <nav className="design-page-index" aria-label="Sections">
        {sections.map(({ title }) => (
          <a key={title} href={`#${idOf(title)}`}>
            {title}
          </a>
        ))}
      </nav>
      <main>
        <h1>Design</h1>
        {sections.map(({ title, component: Section }) => (
          <section key={title} id={idOf(title)}>
            <h2>{title}</h2>
            <Section />
          </section>
        ))}
      </main>
    </div>
  )
}
