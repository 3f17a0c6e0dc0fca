import { TreasureChest } from './TreasureChest'

export default function TreasuresPage() {
  return <TreasureChest />
}
