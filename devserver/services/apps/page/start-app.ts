import { signIn, signOut } from "../../account/app-sign-in.ts";
import { type AppName, appOfUserAgent, apps } from "../apps.ts";

const phoneUserAgent =
  "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Mobile";

/** What all apps have in common: their user agent, and that they watch where the page goes. */
export function startApp(app: AppName) {
  if (!appOfUserAgent(navigator.userAgent)) {
    const value = `${phoneUserAgent} ${apps[app].userAgentToken}`;
    Object.defineProperty(navigator, "userAgent", { value, configurable: true });
  }
  // In a browser without the Navigation API, links lead out of the app.
  window.navigation?.addEventListener("navigate", (event) => {
    const url = new URL(event.destination.url);
    const callbackName = url.searchParams.get("bzqLoginCallback");
    if (!callbackName) return stayInApp(app, url, event);
    event.preventDefault();
    signInNatively(url, callbackName);
  });
}

/** A page that was opened with `?as=` hands that on to the next one. */
function stayInApp(app: AppName, url: URL, event: NavigateEvent) {
  const isOpenedByHand = new URLSearchParams(location.search).has("as");
  const isOtherPage = url.origin + url.pathname !== location.origin + location.pathname;
  if (!isOpenedByHand || !isOtherPage || url.searchParams.has("as") || event.formData) return;
  if (event.navigationType !== "push" && event.navigationType !== "replace") return;
  event.preventDefault();
  url.searchParams.set("as", app);
  setTimeout(() => (event.navigationType === "push" ? location.assign(url) : location.replace(url)));
}

/** The app intercepts the URLs of the account pages, and reports the outcome to a global function. */
async function signInNatively({ pathname }: URL, callbackName: string) {
  const isDone = await (pathname.includes("logout") ? signOut() : signIn());
  const callback: unknown = Reflect.get(window, callbackName);
  if (typeof callback === "function") callback(isDone ? "bzqLogin:SUCCESS" : "bzqLogin:CANCEL");
}
