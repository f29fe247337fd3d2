import { attempt } from "../../shared/guarded";
import { asRecord } from "../../shared/values/objects";
import { assignOptions } from "../monitoring/assign-options";
import { mergeDefined } from "../monitoring/log-record";
import { defaults, type VigiloOptions } from "./options";

type ResolvedOptions = VigiloOptions & Required<Pick<VigiloOptions, keyof typeof defaults>>;

export interface BaseReporter extends ResolvedOptions {}

/**
 * What a reporter is wherever it runs: its options, and whether it may send. Every option becomes a member, known
 * or not, so subclasses keep their internals in `#private` members, which no option can overwrite.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor makes a member of every option
export class BaseReporter {
  log_src = "jssdk";
  ready = false;

  constructor(options?: VigiloOptions) {
    assignOptions(this, mergeDefined(defaults, options));
  }

  /** Writes to the console in debug mode. */
  print(message: unknown, ...args: unknown[]) {
    if (this.debug) attempt(() => console.warn(`[vigilo says] ${message}`, ...args));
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
    assignOptions(this, { ...asRecord(options), plugins: this.plugins });
    return this;
  }
}
