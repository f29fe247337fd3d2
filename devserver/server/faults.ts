import { setTimeout as sleep } from "node:timers/promises";
import { withoutDigests } from "../../build/digests.ts";
import type { ServiceRequest } from "./request.ts";
import type { ServiceResponse } from "./response.ts";

/** How a service misbehaves. A service may add kinds of its own, as the gateway adds `refusal`. */
export interface Fault {
  delayMs?: number;
  /** Holds the response back until this settles. */
  until?: Promise<unknown>;
  /** Replaces the given parts of the real response. Browsers don't cache the result. */
  response?: ServiceResponse;
  /** Never responds, or cuts the connection. */
  silent?: "hang" | "drop";
  /** How many requests it affects. Default: all. */
  times?: number;
}

/** Lets a test, or a person at `npm start`, make any service slow, broken or nonsensical. */
export class Faults {
  private faults = new Map<string, Fault>();

  /**
   * `where` is a part of the URLs concerned, host included: "h5api.m.vendaro.com/h5/gatx.user". The digests in
   * files' URLs may be left out. Of several faults that fit a request, the one set first counts.
   */
  set(where: string, fault: Fault | undefined) {
    if (fault) this.faults.set(where, { ...fault });
    else this.faults.delete(where);
  }

  /**
   * Holds responses back until the returned function is called: makes one thing come last without a timer. With a
   * `fault`, that is what comes then.
   */
  hold(where: string, fault?: Fault) {
    let release = () => {};
    const until = new Promise<void>((resolve) => {
      release = resolve;
    });
    this.set(where, { ...fault, until });
    return () => {
      if (!fault && this.faults.get(where)?.until === until) this.faults.delete(where);
      release();
    };
  }

  clear() {
    this.faults.clear();
  }

  get list() {
    return Object.fromEntries(this.faults);
  }

  async apply(request: ServiceRequest, respond: () => Promise<ServiceResponse>) {
    const { host, pathname, search } = request.url;
    const url = host + pathname + search;
    const found = [...this.faults].find(
      ([where]) => url.includes(where) || withoutDigests(url).includes(where),
    );
    if (!found) return respond();
    const [where, fault] = found;
    if (fault.times && --fault.times === 0) this.faults.delete(where);
    if (fault.delayMs) await sleep(fault.delayMs);
    await fault.until;
    if (fault.silent) return fault.silent;
    request.fault = fault;
    const response = await respond();
    return fault.response ? { ...response, cache: false, ...fault.response } : response;
  }
}
