import { page, quietly, tallyx } from "./logger";

interface Command {
  /** "tallyx." and the way to the operation: "tallyx.statora_pubsub.subscribe". */
  action: string;
  arguments?: unknown[];
}

const commands: Command[] = [];
/** A command that is pushed while another one runs waits for its end. */
let isRunning = true;

/** Runs what scripts have pushed to `tallyx_queue`, and from then on every command as it is pushed. */
export function* runQueue() {
  let queue = (page.tallyx_queue = takeFrom(page.tallyx_queue));
  // A script that makes a queue without looking for one is heard too. The browser may not allow to watch for it.
  quietly(() =>
    Object.defineProperty(page, "tallyx_queue", {
      configurable: true,
      get: () => queue,
      set: (other) => {
        queue = takeFrom(other);
      },
    }),
  );

  while (commands.length) {
    runNext();
    yield;
  }
  isRunning = false;
}

function takeFrom(given: unknown) {
  const queue: Command[] = Array.isArray(given) ? given : [];
  const push = (...added: Command[]) => {
    commands.push(...added);
    if (!isRunning) {
      isRunning = true;
      while (commands.length) runNext();
      isRunning = false;
    }
    return added.length;
  };
  queue.push = push;
  push(...queue.splice(0));
  return queue;
}

function runNext() {
  quietly(() => {
    const { action, arguments: values } = commands.shift()!;
    const [root, ...path] = action.split(".");
    const operation = path.reduce<any>((object, name) => object?.[name], tallyx);
    if (root === "tallyx" && typeof operation === "function") operation.apply(tallyx, values ?? []);
  });
}
