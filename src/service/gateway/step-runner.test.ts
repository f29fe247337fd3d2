import { expect, test, vi } from "vitest";
import { runSteps } from "./step-runner";
import type { GatewayRequest, Step } from "./types";

const request = {} as GatewayRequest;

/** A step that notes when it acts, on the way there and on the way back. */
function noting(log: string[], name: string, after?: () => unknown): Step {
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
  await runSteps.call(request, [noting(log, "a"), [early, [noting(log, "b", slow)]], noting(log, "c")]);
  expect(log).toEqual(["a", "early", "b", "c", "c back", "b back", "b done", "a back"]);
});

test("any step can send again on the way back, and the steps before it wait for that", async () => {
  const log: string[] = [];
  let sent = 0;
  const send: Step = (next) => {
    log.push(`send ${++sent}`);
    next();
  };
  const again: Step = function again(next) {
    return next().then(() => (sent < 3 ? runSteps.call(request, [again, send]) : undefined));
  };
  await runSteps.call(request, [noting(log, "first"), again, send]);
  expect(log).toEqual(["first", "send 1", "send 2", "send 3", "first back"]);
});

test.each<[string, Step]>([
  ["calls fail", (_, fail) => fail("reason")],
  [
    "fails, then goes on all the same",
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
  ["rejects before it goes on", () => later().then(() => Promise.reject("reason"))],
])("a step that %s ends the run at once", async (_, step) => {
  const log: string[] = [];
  await expect(runSteps.call(request, [noting(log, "a"), step, noting(log, "b")])).rejects.toBe("reason");
  await later();
  expect(log).toEqual(["a"]);
});

test("what goes wrong after a step has gone on is dropped", async () => {
  const log: string[] = [];
  const last = vi.fn<Step>((next) => next());
  const throwing: Step = (next) => {
    next();
    throw new Error();
  };
  const failing: Step = (next, fail) => next().then(() => fail("late"));
  const rejecting = noting(log, "a", () => Promise.reject("late"));
  await runSteps.call(request, [noting(log, "first"), throwing, failing, rejecting, last]);
  expect(log).toEqual(["first", "a", "a back", "first back"]);
  expect(last).toHaveBeenCalledTimes(1);
});
