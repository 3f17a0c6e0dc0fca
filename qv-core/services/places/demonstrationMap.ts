import { once } from 'qv-core/utilities/once'

const LIBRARY = 'https://js.arcgis.com/4.31/'
const LAYER = 'https://tiles.arcgis.com/tiles/nGt4QxSblgDfeJn9/arcgis/rest/services/New_York_Housing_Density/MapServer'

type Constructor = new (options: object) => { destroy(): void; graphics: { add(graphic: object): void } }
type ModuleLoader = (names: string[], ready: (...modules: Constructor[]) => void, failed: (error: unknown) => void) => void

const loadLibrary = once(
  () =>
    new Promise<ModuleLoader>((resolve, reject) => {
      const script = document.createElement('script')
      script.src = LIBRARY
      script.onload = () => resolve((window as unknown as { require: ModuleLoader }).require)
      script.onerror = () => reject(new Error('The map service cannot be reached.'))
      const style = document.createElement('link')
      style.rel = 'stylesheet'
      style.href = `${LIBRARY}esri/themes/light/main.css`
      document.head.append(style, script)
    }),
)

/** Shows the map service's demo with one marker. Returns a function that removes it. */
export async function showDemonstrationMap(container: HTMLElement): Promise<() => void> {
  const load = await loadLibrary()
  const [EsriMap, MapView, TileLayer, Graphic] = await new Promise<Constructor[]>((resolve, reject) =>
    load(['esri/Map', 'esri/views/MapView', 'esri/layers/TileLayer', 'esri/Graphic'], (...modules) => resolve(modules), reject),
  )
  const map = new EsriMap({ basemap: 'dark-gray-vector', layers: [new TileLayer({ url: LAYER, id: 'ny-housing' })] })
  const view = new MapView({ container, map, center: [-118, 34], zoom: 8 })
  const symbol = { type: 'simple-marker', color: [226, 119, 40], outline: { color: [255, 255, 255], width: 1 } }
  view.graphics.add(new Graphic({ geometry: { type: 'point', longitude: -118.29507, latitude: 34.13501 }, symbol }))
  return () => view.destroy()
}
