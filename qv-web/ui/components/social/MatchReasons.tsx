/** The questions on which a person or group matches the viewer, as the end of a sentence. */
export const MatchReasons = ({ reasons }: { reasons: readonly string[] }) => (
  <>
    {reasons.map((reason, index) => (
      <span key={reason}>
        {index > 0 && ', '}
        <b>{reason}</b>
      </span>
    ))}
    {!reasons.at(-1)?.endsWith('?') && '.'}
  </>
)
