// Every deployment by its name: `QV_CONFIG=verdance npm start` builds the client for one.
//
// A new one is made like `verdance.ts`: without a `copyright`, a `favicon` and a `theme` of its own it bears Quorvane's. Its
// pictures come from a few lines in `scripts/pictures/brands.mjs` and `node scripts/makePictures.mjs`.
// What a white-label site may change is read with `getBrandedConfig()`, the rest from `APP_CONFIG`. What `town.json` says of a
// town of one's own lies over the deployment that is built (`withInstanceConfig.ts`). A code, group or quest that a configuration names
// may not be there yet: people come in without it, and the owner reads what is missing (`server/setup/missingSetup.ts`).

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
