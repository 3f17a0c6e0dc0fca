import { scriptOrigin, startEmbedHelper } from './startEmbedHelper'

globalThis.StackwrenEmbedHelper ??= startEmbedHelper({ service: scriptOrigin() })
