import { Picture } from '../../../dsc/image/Picture'

/** The icon of a road: a rainbow that ends at the road's picture. */
export const RainbowWithImage = ({ url }: { url: string }) => (
  <div className="rainbow-with-image">
    <svg viewBox="0 0 98 98" aria-hidden="true">
      {[44, 33, 22].map((radius) => (
        <path key={radius} d={`M${49 - radius} 72a${radius} ${radius} 0 0 1 ${2 * radius} 0`} />
      ))}
    </svg>
    <Picture url={url} disableLink resolutions={[50, 100, 150]} maxWidth={50} />
  </div>
)
