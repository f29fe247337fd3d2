// What other teams' scripts put on the page, as far as the bar calls it.
import type { Callback } from "../../platform/tessel/module-system";
import { pageFramework } from "../../platform/tessel/page-framework";

export interface Restartable {
  init(): void;
  destroy(): void;
}

interface CartPanel {
  reset(): void;
  render(): void;
  init(count: string, isOpen: boolean): void;
  /** The markup of a notice. */
  _parseMsg(text: string): string;
  _clicked: boolean;
  cartNum: number;
  isExpired: boolean;
}

declare global {
  interface Window {
    MiniCart?: CartPanel;
    /** The message centre. */
    Notiqo?: { base: Restartable & { renderHover(): void } };
    /** The chat client. */
    Light?: unknown;
    /** The first-generation error tracker. */
    Faultline?: { send(record: { url: string; category: string; sampling: number }): void };
    /** Module ids of the shared components, by their short names. */
    _vndqc_alias?: unknown;
    VNDQC?: { use?(name: string, callback?: Callback): void };
    SUPER_BOWL_IS_SHOW?: unknown;
  }
}

/** Those scripts need the framework's DOM module, which older seeds bring only with "core". */
export function withDomModule(action: () => void) {
  const framework = pageFramework();
  if (framework.DOM) action();
  else framework.use("core", action);
}
