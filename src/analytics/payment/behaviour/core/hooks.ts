import { hasOwn, type UnknownRecord } from "../../../../shared/values/objects";
import { quietly } from "../../../common/quietly";
import type { AfterHookName, BeforeHookName, BehaviourTracker, Hook } from "../types";

/** Throws for a hook that could never run: that is a mistake in the page's code. */
export function checkHook(hooks: object, name: string, hook: Hook) {
  if (!hasOwn(hooks, name)) throw new Error("目标方法不支持该事件");
  if (typeof hook !== "function") throw new Error("监听器不是函数");
}

export const runHook = (tracker: BehaviourTracker, hook: Hook, argument?: UnknownRecord): unknown =>
  quietly(() => Reflect.apply(hook, tracker, argument ? [argument] : []), console.warn);

/** For the operations that no hook can stop. */
export function runBeforeHooks(tracker: BehaviourTracker, name: "set" | "send", argument: UnknownRecord) {
  for (const hook of tracker._beforeHooks[name]) runHook(tracker, hook, argument);
}

/** Runs the before hooks until one returns false. */
export function isStopped(tracker: BehaviourTracker, name: BeforeHookName, argument: UnknownRecord) {
  const stopped = tracker._beforeHooks[name].some((hook) => runHook(tracker, hook, argument) === false);
  if (stopped) console.debug(`VoduPathlo before fns: ${name} stop propagation`);
  return stopped;
}

export function runAfterHooks(tracker: BehaviourTracker, name: AfterHookName, argument?: UnknownRecord) {
  for (const hook of tracker._afterHooks[name]) runHook(tracker, hook, argument);
}
