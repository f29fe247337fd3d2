/**
 * For a host that may respond late, twice or never. The function returned passes its first call on to `onDone`;
 * when none has come in time, `onDone` gets what `onTimeout` returns.
 */
export function firstOutcome<Outcome>(
  onDone: (outcome: Outcome) => void,
  timeoutMs: number,
  onTimeout: () => Outcome,
) {
  let isDone = false;
  const finish = (outcome: Outcome) => {
    if (isDone) return;
    isDone = true;
    clearTimeout(timer);
    onDone(outcome);
  };
  const timer = setTimeout(() => finish(onTimeout()), timeoutMs);
  return finish;
}
