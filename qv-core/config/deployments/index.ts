// All deployments by name: `QV_CONFIG=verdance npm start` builds the client for one of them.
//
// To add one, start from `verdance.ts`. Without its own `copyright`, `favicon` and `theme` it uses Quorvane's. Add its pictures to
// `scripts/pictures/brands.mjs` and run `node scripts/makePictures.mjs`. Settings that a white-label site can override are read with
// `getBrandedConfig()`, all others from `APP_CONFIG`. The settings in `town.json` of a self-hosted community are applied on top
// (`instanceConfig.ts`). Codes, groups and quests that a configuration refers to may not exist yet: the site works without them, and the
// owner is told what is missing (`server/setup/missingSetup.ts`).

export { lmc } from './lumenCommons.ts'
export {
  developmentJs as 'development-js',
  developmentLocal as 'development-local',
  productionQuorvane as 'production-quorvane',
  quaytest,
  stagingQuorvane as 'staging-quorvane',
} from './quorvane.ts'
export { tamberlySfl as 'tamberly-sfl' } from './tamberly.ts'
export { productionVerdance as 'production-verdance', stagingVerdance as 'staging-verdance' } from './verdance.ts'
