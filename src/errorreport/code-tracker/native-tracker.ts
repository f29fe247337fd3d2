/*
 * Passes tracking calls to the host's tracker, where there is one, and to the universal reporter.
 * A call first reaches the host operation of its own name; `send` then gives the host the
 * resulting fields as `sendLog` and reports them. An empty key yields false and goes no further
 * than that first host call.
 */
import type { StepOptions } from "../../platform/contracts/code-tracker";
import { attempt } from "../../shared/guarded";
import { finiteJson } from "../../shared/reporting/finite-json";
import { globalScope } from "../../shared/runtime";
import { nativeTrackerBuild } from "../universal/builds";
import { createReporter } from "../universal/reporter";
import { createStepTimer, rootStep } from "./steps";

type HostOperation = "batTrack" | "ctkTrack" | "tesTrack" | "domTrack" | "spyTrack" | "sendLog";

declare global {
  interface Window {
    /** The host's own code tracker. */
    RawBat?: Partial<Record<HostOperation, (...args: unknown[]) => unknown>>;
  }
}

function callHost(operation: HostOperation, ...args: unknown[]) {
  // Without a host, or without this operation on it, the call does nothing; a host that throws
  // doesn't stop the report that follows.
  attempt(() => globalScope.RawBat?.[operation]?.(...args));
}

/**
 * The code tracker's calls for code that also runs in the native engine or a mini-program. Nothing is queued:
 * each call goes to the host and to the universal reporter.
 */
export function createNativeTracker() {
  const reporter = createReporter(nativeTrackerBuild);
  const timeStep = createStepTimer();
  const loadedAt = Date.now();
  let hasRootStep = false;

  function send(key: unknown, fields: unknown[]): false | undefined {
    if (!key) return false;
    callHost("sendLog", key, fields);
    attempt(() => {
      // What these two hold depends on the caller. A step "load" under "bat" is reported with
      // module "load" and type "bat"; the second field of `spyTrack` is a number, so its type
      // becomes "custom".
      const [module, type] = fields;
      reporter.report({
        message: finiteJson({ monitorMsg: fields }),
        module: typeof module === "string" ? module : undefined,
        type: typeof type === "string" ? type : "custom",
      });
    });
  }

  function batTrack(key: string, parent: string | StepOptions = rootStep, options: StepOptions = {}) {
    callHost("batTrack", key, parent, options);
    if (!key) return false;
    if (!hasRootStep) {
      // Set before the nested call, which would otherwise recurse without end. The root step comes
      // first, so that the first step has a mark to be measured from.
      hasRootStep = true;
      batTrack(rootStep);
    }
    return send(key, timeStep(key, parent, options).fields);
  }

  // Spread first, so that the members below win over reporter members of the same name.
  return {
    ...reporter,
    batTrack,
    ctkTrack(key: string, parent: string | StepOptions = rootStep, options: StepOptions = {}) {
      callHost("ctkTrack", key, parent, options);
      // Shares the step times and the root step with `batTrack`; the host therefore gets this step
      // under both names.
      return batTrack(key, parent, options);
    },
    tesTrack(key: string, fields: unknown[] = []) {
      callHost("tesTrack", key, fields);
      return send(key, fields);
    },
    domTrack(key: unknown, a: unknown = "", b: unknown = "", c: unknown = "") {
      callHost("domTrack", key, a, b, c);
      return send(key, [key, a, b, c]);
    },
    spyTrack(key: string, value: unknown = "") {
      callHost("spyTrack", key, value);
      // The time is in milliseconds since this tracker was created.
      return send(key, [value, Date.now() - loadedAt]);
    },
    setBatProxy(_proxy?: string) {},
  };
}
