import { serviceOfScript, startEmbedHelper } from './startEmbedHelper'

globalThis.StackwrenEmbedHelper ??= startEmbedHelper({ service: serviceOfScript(), isLocal: true })
