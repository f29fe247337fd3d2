import type { SignInOptions, Told } from "./types";

/** Opens an address that the marketplace's app takes for itself; it signs the visitor in or out and calls back. */
export function signByApp(address: string, tell: Told) {
  const page = window as any;
  page.bzqLoginCallback = (answer: unknown) => {
    delete page.bzqLoginCallback;
    const text = String(answer);
    tell(text.includes(":SUCCESS") ? "SUCCESS" : text.includes(":CANCEL") ? "CANCEL" : "FAILURE");
  };
  location.href = address;
}

/** Signs in over the app's bridge. `goThere` is for apps that can't. */
export function signInOverBridge(options: SignInOptions, tell: Told, goThere: () => void) {
  window
    .Breezel!.call(
      "aluBZQJSBridge",
      "sdkLogin",
      options,
      () => tell("SUCCESS"),
      (failure) => {
        const ret = failure?.ret;
        if (typeof ret === "string" && ret.includes("HY_")) goThere();
        else tell("CANCEL");
      },
    )
    ?.catch?.(() => {});
}
