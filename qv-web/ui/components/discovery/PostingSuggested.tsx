export default function PostingSuggested() {
  return <strong>Suggestions coming soon.</strong>
}
