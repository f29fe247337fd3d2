import type { LoggerCommand } from "../../../platform/contracts/logger";
import { asRecord, asString } from "../../../shared/values/objects";
import { quietly } from "../../common/quietly";
import { tallyx } from "./state";

const pending: unknown[] = [];
let isRunning = false;
/** Something was pushed since the last command began to run. */
let hasNewCommands = false;

/** Takes over `tallyx_queue`. What it holds waits for `runCommands`; later commands run as they are pushed. */
export function watchQueue() {
  let queue = (window.tallyx_queue = takeOver(window.tallyx_queue));
  // Some scripts assign a new queue without looking for one. After `var tallyx_queue` this can't be redefined.
  quietly(() =>
    Object.defineProperty(window, "tallyx_queue", {
      configurable: true,
      get: () => queue,
      set: (replacement: unknown) => {
        queue = takeOver(replacement);
        runUnlessRunning();
      },
    }),
  );
}

function takeOver(existing: unknown) {
  const queue: LoggerCommand[] = Array.isArray(existing) ? existing : [];
  enqueue(queue.splice(0));
  queue.push = (...commands) => {
    enqueue(commands);
    runUnlessRunning();
    return commands.length;
  };
  return queue;
}

function enqueue(commands: unknown[]) {
  pending.push(...commands);
  hasNewCommands ||= commands.length > 0;
}

/** A command that is pushed while another one runs waits for its turn. */
function runUnlessRunning() {
  if (!isRunning) runCommands();
}

/**
 * Comes before each direct call, which must not overtake what its caller has pushed. The callback of a command
 * that pushes nothing still acts as part of that command, before those behind it.
 */
export function runEarlierCommands() {
  if (hasNewCommands) runCommands();
}

export function runCommands() {
  const wasRunning = isRunning;
  isRunning = true;
  while (pending.length) {
    hasNewCommands = false;
    quietly(() => run(pending.shift()));
  }
  isRunning = wasRunning;
}

/** A command that names no function is skipped. */
function run(command: unknown) {
  const { action, arguments: args } = asRecord(command);
  const [root, ...path] = asString(action).split(".");
  const operation = path.reduce<unknown>((holder, name) => asRecord(holder)[name], tallyx);
  if (root === "tallyx" && typeof operation === "function") operation.apply(tallyx, args ?? []);
}
