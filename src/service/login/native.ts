import type { LoginCallback, LoginOptions } from "../../platform/contracts/login";
import type { BreezelBridge } from "../../platform/hosts/breezel";
import { navigate } from "../../shared/urls/safe-url";

declare global {
  interface Window {
    /** Called by the app when its own sign-in or sign-out has ended. */
    bzqLoginCallback?(response: unknown): void;
  }
}

/** Navigates to a URL that the app intercepts; it signs the visitor in or out and calls back. */
export function roundTripThroughApp(url: string, callback: LoginCallback) {
  window.bzqLoginCallback = (response) => {
    delete window.bzqLoginCallback;
    const message = String(response);
    callback(message.includes(":SUCCESS") ? "SUCCESS" : message.includes(":CANCEL") ? "CANCEL" : "FAILURE");
  };
  navigate(url);
}

/** `redirect` is the fallback for apps that lack the call: the bridge's own errors begin with "HY_". */
export function signInOverBridge(
  bridge: BreezelBridge,
  options: LoginOptions,
  callback: LoginCallback,
  redirect: () => void,
) {
  bridge
    .call(
      "aluBZQJSBridge",
      "sdkLogin",
      options,
      () => callback("SUCCESS"),
      (failure) => {
        const ret = failure?.ret;
        if (typeof ret === "string" && ret.includes("HY_")) redirect();
        else callback("CANCEL");
      },
    )
    ?.catch?.(() => {});
}
