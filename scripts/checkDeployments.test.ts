import { expect, it } from 'vitest'
// @ts-expect-error: a plain script
import { problemsOf } from './checkDeployments.mjs'

it.each([
  [{ favicon: '/images/here.ico', theme: { slideBackground: 'url(/images/here.svg)' } }, undefined],
  [{ defaultLogoBackup: '/images/brands/harbour/logo.svg' }, 'assets/images/brands/harbour/logo.svg'],
  [{ metaInfo: { image: 'https://harbour.example/images/share.png' } }, 'assets/images/share.png'],
  [{ defaultJoinInstructions: 'harbour_join_instructions' }, 'pages.join.harbour_join_instructions'],
  [{ theme: { primaryColor: '#0094f6' } }, undefined],
  [{ theme: { primaryColor: '#ffeb3b' } }, "can't be read on #ffeb3b"],
  [{ theme: { primaryColor: '#ffeb3b', primaryShade: '#7a6a00' } }, undefined],
  [{ theme: { secondaryColor: '#ffeb3b' } }, "can't be read on #ffeb3b"],
])('a deployment with the settings %j gets the error: %s', (settings, problem) => {
  const problems = problemsOf(
    { config: { public: settings } },
    (name: string) => name.includes('here'),
    () => false,
  )
  expect(problems).toEqual(problem ? [expect.stringContaining(problem)] : [])
})
