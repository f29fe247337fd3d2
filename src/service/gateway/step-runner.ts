import type { Step, StepList } from "./types";

/**
 * Runs steps one after the other, then backwards: what a step does after `next()` happens once the response is
 * back through all later steps, and the step before it waits until that is done.
 * A step that fails before it has called `next` ends the run at once. Errors after that are dropped.
 */
export function runSteps<Request>(this: Request, nestedSteps: StepList<Request>): Promise<void> {
  const steps = flatten(nestedSteps);
  return new Promise((finish, abort) => {
    const run = (index: number): Promise<void> =>
      new Promise((goBack) => {
        if (index === steps.length) return goBack();
        let laterSteps: Promise<void> | undefined;
        const next = () => {
          if (!laterSteps) {
            laterSteps = run(index + 1);
            laterSteps
              .then(() => outcome)
              .catch(() => {})
              .then(() => goBack());
          }
          return laterSteps;
        };
        const fail = (reason: unknown) => {
          if (laterSteps) return;
          // The run has ended: a step that still calls `next` waits for ever.
          laterSteps = new Promise(() => {});
          abort(reason);
        };
        const outcome = new Promise<unknown>((resolve) => resolve(steps[index]!.call(this, next, fail)));
        outcome.catch(fail);
      });
    run(0).then(finish);
  });
}

function flatten<Request>(nestedSteps: StepList<Request>): Step<Request>[] {
  return nestedSteps.reduce<Step<Request>[]>(
    (steps, item) => steps.concat(Array.isArray(item) ? flatten(item) : item),
    [],
  );
}
