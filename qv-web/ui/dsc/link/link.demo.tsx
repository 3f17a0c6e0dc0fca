import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { SmartLink } from './SmartLink'

const ADDRESSES = { 'another site': 'example.org/rivers', 'inside the client': '/home', 'a script: no link': 'javascript:alert(1)' }

const Links = () => (
  <Specimens>
    {Object.entries(ADDRESSES).map(([name, to]) => (
      <Specimen key={name} name={name}>
        <SmartLink to={to} style={{ color: 'var(--primary-ink)' }}>
          {to}
        </SmartLink>
      </Specimen>
    ))}
  </Specimens>
)

export default { title: 'Links', component: Links } satisfies DesignSection
