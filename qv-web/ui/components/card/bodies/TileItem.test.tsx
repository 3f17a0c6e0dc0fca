// @vitest-environment happy-dom
import { render } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { type SidebarActions, SidebarActionsContext } from '../../../dsc/sidebar/SidebarProvider'
import { cardFixture } from '../cardFixture'
import TileItem from './TileItem'

const tiles = (defaultViewType: string, ...titles: string[]) => (
  <MemoryRouter>
    <SidebarActionsContext value={{} as SidebarActions}>
      <TileItem
        card={cardFixture({
          library_settings: { defaultViewType },
          aliases: titles.map((title) => ({ __typename: 'AliasItem', type: 'alias_external_link', url: `example.org/${title}`, title })),
        })}
      />
    </SidebarActionsContext>
  </MemoryRouter>
)

test.each(['fullview', 'listview'])('in %s, two identical link tiles disappear when both are removed from the card', (view) => {
  const { container, rerender } = render(tiles(view, 'mill', 'weir', 'mill'))
  rerender(tiles(view, 'weir'))
  expect(container.textContent).toBe('weir')
})
