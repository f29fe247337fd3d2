import { keepInEntry, readEntryState } from "../shared/entry-state";
import { useLayoutEffect, useState } from "./components";

/**
 * Which of the choices is on: at first the first one, since that is how a server draws it, and then the one that the
 * visitor had chosen before they came back to the page, if it still exists.
 */
export function useKeptChoice<Choice extends string | number>(name: string, choices: Choice[]) {
  const [chosen, setChosen] = useState(choices[0]);
  useLayoutEffect(() => {
    const kept = choices.find((choice) => choice === readEntryState(name));
    if (kept !== undefined) setChosen(kept);
  }, []);
  function choose(next: Choice) {
    keepInEntry(name, next);
    setChosen(next);
  }
  return [chosen, choose] as const;
}
