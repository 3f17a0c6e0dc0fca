import { InMemoryCache } from '@apollo/client'

// Whoever changes a list hands back most of it as he read it. The library notices that a record is the one it has only when
// it has gone through all of its fields. Here it looks first, so that a change of a long list costs what is new in it.
const writer = Object.getPrototypeOf(new InMemoryCache()['storeWriter'])
const write = writer.processSelectionSet
writer.processSelectionSet = function (options: any) {
  const { result, selectionSet, context } = options
  const __ref = this.reader.knownResults.get(result) === selectionSet && this.cache.identify(result)
  return __ref && this.reader.isFresh(result, { __ref }, selectionSet, context) ? { __ref } : write.call(this, options)
}
