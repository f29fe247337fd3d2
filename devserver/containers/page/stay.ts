import { signIn, signOut } from "./sign-in";

/** Follows the page where it goes: other pages open in the same container, and the app signs visitors in. */
export function stayInContainer(name: string) {
  // Only some browsers tell ahead where a page goes. In others, links lead out of the container.
  (window as any).navigation?.addEventListener("navigate", (event: any) => {
    const url = new URL(event.destination.url);
    const callback = url.searchParams.get("bzqLoginCallback");
    if (callback) {
      event.preventDefault();
      answerSignIn(url.pathname, callback);
      return;
    }
    const isOpenedByHand = new URLSearchParams(location.search).has("as");
    const isElsewhere = url.origin + url.pathname !== location.origin + location.pathname;
    if (!isOpenedByHand || !isElsewhere || url.searchParams.has("as") || event.formData) return;
    if (event.navigationType !== "push" && event.navigationType !== "replace") return;
    event.preventDefault();
    url.searchParams.set("as", name);
    setTimeout(() => (event.navigationType === "push" ? location.assign(url) : location.replace(url)));
  });
}

async function answerSignIn(path: string, callback: string) {
  const isDone = path.includes("logout") ? await signOut() : await signIn();
  (window as any)[callback](isDone ? "bzqLogin:SUCCESS" : "bzqLogin:CANCEL");
}
