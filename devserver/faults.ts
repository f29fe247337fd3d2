import type { Refusal } from "./gateway/refusals.ts";
import type { Answer, Call } from "./service.ts";

/** How a service misbehaves. What is not given stays as it is. */
export interface Fault {
  /** Milliseconds before the answer. */
  delay?: number;
  /** An answer in place of the real one; only the given parts are replaced. */
  answer?: Partial<Answer>;
  /** What the API gateway finds wrong with the request. */
  refusal?: Refusal;
  /** Never answers, or cuts the connection. */
  silent?: "hang" | "drop";
  /** How many requests it concerns; default: all. */
  times?: number;
}

/** Lets a test, or a person at `npm start`, make any service slow, broken or nonsensical. */
export class Faults {
  private faults = new Map<string, Fault>();

  /** `where` is a part of the addresses concerned, host included: "h5api.m.vendaro.com/h5/gatx.user". */
  set(where: string, fault: Fault | undefined) {
    if (fault) this.faults.set(where, { ...fault });
    else this.faults.delete(where);
  }

  clear() {
    this.faults.clear();
  }

  get list() {
    return Object.fromEntries(this.faults);
  }

  async around(call: Call, answer: () => Promise<Answer>): Promise<Answer | "hang" | "drop"> {
    const address = call.url.host + call.url.pathname + call.url.search;
    const where = [...this.faults.keys()].find((part) => address.includes(part));
    if (!where) return answer();
    const fault = this.faults.get(where)!;
    if (fault.times && --fault.times === 0) this.faults.delete(where);
    if (fault.delay) await new Promise((resolve) => setTimeout(resolve, fault.delay));
    if (fault.silent) return fault.silent;
    call.refusal = fault.refusal;
    return fault.answer ? { ...(await answer()), ...fault.answer } : answer();
  }
}
