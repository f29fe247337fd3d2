import type { GatewayRequest, Step, StepList } from "./types";

/**
 * Runs steps one after the other, then backwards: what a step does after `next()` happens once the answer is
 * back through all later steps, and the step before it waits until that is done.
 * A step that fails before it has called `next` ends the run at once. Errors after that are dropped.
 */
export function runSteps(this: GatewayRequest, list: StepList): Promise<void> {
  const steps = flatten(list);
  return new Promise((done, abort) => {
    const run = (index: number): Promise<void> =>
      new Promise((back) => {
        const step = steps[index];
        if (!step) return back();
        let answer: Promise<void> | undefined;
        const next = () => {
          if (!answer) {
            answer = run(index + 1);
            answer
              .then(() => outcome)
              .catch(() => {})
              .then(() => back());
          }
          return answer;
        };
        const fail = (reason: unknown) => {
          if (answer) return;
          // Nothing of a run that has ended goes on, not even when the step changes its mind.
          answer = new Promise(() => {});
          abort(reason);
        };
        const outcome = new Promise<unknown>((resolve) => resolve(step.call(this, next, fail)));
        outcome.catch(fail);
      });
    run(0).then(done);
  });
}

function flatten(list: StepList): Step[] {
  return list.reduce<Step[]>((steps, item) => steps.concat(Array.isArray(item) ? flatten(item) : item), []);
}
