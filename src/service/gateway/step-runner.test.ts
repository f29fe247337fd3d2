import { expect, test, vi } from "vitest";
import { runSteps } from "./step-runner";
import type { GatewayRequest, Step, StepList } from "./types";

const request = {} as GatewayRequest;
const run = (steps: StepList) => runSteps.call<GatewayRequest, [StepList], Promise<void>>(request, steps);

/** A step that logs when it acts, forwards and backwards. */
function logging(log: string[], name: string, after?: () => unknown): Step {
  return (next) => {
    log.push(name);
    return next().then(() => {
      log.push(`${name} back`);
      return after?.();
    });
  };
}

const later = () => new Promise<void>((resolve) => setTimeout(resolve));

test("steps run in order with the request as receiver, then backwards, each waiting for the one after it", async () => {
  const log: string[] = [];
  const slow = () => later().then(() => log.push("b done"));
  const early: Step = function (next) {
    log.push(this === request ? "early" : "wrong receiver");
    setTimeout(next);
  };
  await run([logging(log, "a"), [early, [logging(log, "b", slow)]], logging(log, "c")]);
  expect(log).toEqual(["a", "early", "b", "c", "c back", "b back", "b done", "a back"]);
});

test("any step can retry on the way back, and the steps before it wait for that", async () => {
  const log: string[] = [];
  let sent = 0;
  const send: Step = (next) => {
    log.push(`send ${++sent}`);
    next();
  };
  const retry: Step = (next) => {
    return next().then(() => (sent < 3 ? run([retry, send]) : undefined));
  };
  await run([logging(log, "first"), retry, send]);
  expect(log).toEqual(["first", "send 1", "send 2", "send 3", "first back"]);
});

test.each<[string, Step]>([
  ["calls fail", (_, fail) => fail("reason")],
  [
    "fails, then continues all the same",
    (next, fail) => {
      fail("reason");
      next();
    },
  ],
  [
    "throws",
    () => {
      throw "reason";
    },
  ],
  ["rejects before it continues", () => later().then(() => Promise.reject("reason"))],
])("a step that %s ends the run at once", async (_, step) => {
  const log: string[] = [];
  await expect(run([logging(log, "a"), step, logging(log, "b")])).rejects.toBe("reason");
  await later();
  expect(log).toEqual(["a"]);
});

test("what goes wrong after a step has continued is dropped", async () => {
  const log: string[] = [];
  const last = vi.fn<Step>((next) => next());
  const throwing: Step = (next) => {
    next();
    throw new Error();
  };
  const failing: Step = (next, fail) => next().then(() => fail("late"));
  const rejecting = logging(log, "a", () => Promise.reject("late"));
  await run([logging(log, "first"), throwing, failing, rejecting, last]);
  expect(log).toEqual(["first", "a", "a back", "first back"]);
  expect(last).toHaveBeenCalledTimes(1);
});

test("a missing step fails the run; the ones after it are not left out in silence", async () => {
  await expect(run([undefined as never, (next) => next()])).rejects.toThrow(TypeError);
});
