import { readFileSync } from 'node:fs'

// Don't rename these icons: tiles and quick links in stored data refer to them.
const ICONS = {
  'black.lock': 'Lock',
  'black.unlock': 'Unlock',
  'black.minus': 'Minus',
  'black.document': 'Document',
  'black.calendar.outline': 'Calendar',
  'black.home': 'Home',
  'black.groupv2': 'People',
  'black.link': 'Link',
  'black.people3': 'Person',
  'black.airplane': 'Send',
  'black.newsfeed4': 'News',
  'black.bell3': 'Bell',
  'black.search2': 'Search',
  'black.share.2': 'Share',
  'black.github': 'Code',
  'black.zoom': 'Video',
}

const source = ['icons', 'firstIcons']
  .map((name) => readFileSync(new URL(`../../qv-web/ui/dsc/icons/${name}.tsx`, import.meta.url), 'utf8'))
  .join()

function lineOf(icon) {
  const [, line] = source.match(new RegExp(`export const ${icon}Icon = [^]*?\\bd="([^"]+)"`))
  return line
}

export const iconPictures = Object.entries(ICONS).map(([name, icon]) => ({
  name: `icon.${name}.svg`,
  svg: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="#1b2430" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round"><path d="${lineOf(icon)}"/></svg>`,
}))
