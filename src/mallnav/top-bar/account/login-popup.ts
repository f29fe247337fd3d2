import { pageFramework, useModule } from "../../../platform/tessel/page-framework";
import { whenBack } from "../../../shared/departure";
import { attempt, guarded } from "../../../shared/guarded";
import { navigate } from "../../../shared/urls/safe-url";
import type { TopBar } from "../kernel";
import { scriptRelease } from "../outside-scripts";
import { getNick } from "../util/cookies";
import { frameworkVersion } from "../util/environment";
import { accountUrls } from "./login-info";

const name = "fn-login";
/** By then the visitor gets the sign-in page instead. */
const loadTimeoutMs = 5000;

type Done = (...results: unknown[]) => void;

interface Popup {
  show(done: Done): void;
  show(options: object, done: Done): void;
  hide(): void;
}

/** The part's factory. It remembers who is signed in now, as the bar's script runs. */
export function loginPopupFactory() {
  let knownNick = getNick();

  return (bar: TopBar) => {
    const framework = pageFramework();
    const record: { popup?: Popup; [key: string]: unknown } = bar.get(name) ?? {};

    function reloadGlobal() {
      if (getNick() === knownNick) return;
      attempt(() => bar.reload());
      knownNick = getNick();
    }

    // The browser may have kept the page while the visitor signed in or out elsewhere.
    whenBack(reloadGlobal);

    function show(options: object, callback?: Done) {
      const done: Done = (...results) => {
        guarded(callback, undefined, ...results);
        reloadGlobal();
      };
      if (record.popup) return record.popup.show(done);
      const id = `vndqc/mini-login/${scriptRelease(bar, name)}/index`;
      useModule(framework, id, loadTimeoutMs).then(
        (loaded: Popup) => {
          record.popup = loaded;
          loaded.show(options, done);
        },
        () => navigate(accountUrls(bar).loginUrl),
      );
    }

    function popup(options?: object | Done, callback?: Done) {
      if (frameworkVersion() < 1.2) framework.log("ERR: TESSEL version less than 1.2.0(fn-login)");
      else if (isDone(options)) show({}, options);
      else show(options ?? {}, callback);
    }

    // Older pages still call the last three.
    const nothing = () => {};
    const Mini = { popup, hide: () => record.popup?.hide() };
    bar.exports(name, { Mini, reloadGlobal, getUser: nothing, open: nothing, redirect: nothing });
  };
}

const isDone = (value: unknown): value is Done => typeof value === "function";
