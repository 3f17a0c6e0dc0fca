// Every deployment by its name.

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
