import { fill } from "../monitoring/log-record";
import { defaults, type VigiloOptions } from "./options";

type Settings = VigiloOptions & Required<Pick<VigiloOptions, keyof typeof defaults>>;

export interface BaseReporter extends Settings {}

/** What a reporter is wherever it runs: its options, and whether it may send. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor makes a member of every option
export class BaseReporter {
  log_src = "jssdk";
  ready = false;

  constructor(options?: VigiloOptions) {
    fill(this, defaults, options);
  }

  /** Tells a developer what happens, in debug mode. */
  print(text: unknown, ...more: unknown[]) {
    if (!this.debug) return this;
    try {
      console.warn(`[vigilo says] ${text}`, ...more);
    } catch {
      // a page without a console
    }
    return this;
  }

  isReady() {
    return this.ready;
  }

  setReady() {
    this.ready = true;
    return this;
  }

  /** Changes options; plugins are set once. */
  setConfig(options?: VigiloOptions) {
    if (options && typeof options === "object") Object.assign(this, options, { plugins: this.plugins });
    return this;
  }
}
