// What other teams' scripts put on the page, as far as the bar calls it.
import type { Callback } from "../../platform/tessel/module-system";
import { pageFramework } from "../../platform/tessel/page-framework";
import { compareVersions } from "../../shared/values/versions";
import type { TopBar } from "./kernel";

/** By the part that loads the script. Raise one when a hole is mended: old releases stay on the CDN. */
const releases = {
  "fn-notiqo": "3.4.2",
  "fn-umpp": "1.4.39",
  "fn-mini-cart": "0.0.1",
  "fn-suggest": "1.0.29",
  "fn-webchvq": "1.0.19",
  "fn-tracker": "1.0.2",
  "fn-login": "1.5.9",
};

type ScriptPart = keyof typeof releases;

const isScriptPart = (part: string): part is ScriptPart => part in releases;

export const scriptRelease = ({ v }: TopBar, part: ScriptPart) => v[part] || releases[part];

/** A link may ask for a later release than the bar's own, never for an earlier one. */
export const mayAskFor = (part: string, release: string) =>
  !isScriptPart(part) || compareVersions(release, releases[part]) >= 0;

/** By then an open menu says that it can't be loaded (`styles/menus.css`), and its next opening asks again. */
export const menuTimeoutSeconds = 6;

/** To a second request for the same URL, browsers answer with what becomes of the first. */
const failedUrls = new Set<string>();

/** Loads a script that fills a menu. One that comes after the timeout still counts. */
export function loadForMenu(url: string, onLoad: () => void, onFailure: () => void) {
  const freshUrl = failedUrls.has(url) ? `${url}?t=${Date.now()}` : url;
  const inTime = new Promise<void>((resolve, reject) => {
    function success() {
      resolve();
      onLoad();
    }
    pageFramework().getScript(freshUrl, { success, error: reject });
    setTimeout(reject, menuTimeoutSeconds * 1000);
  });
  inTime.catch(() => {
    failedUrls.add(url);
    onFailure();
  });
}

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
