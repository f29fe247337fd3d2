/*
 * Shows a modal sheet in the page, waits until it closes, and posts the entered name to the
 * server. The sheet's outcome travels in the dialog's returnValue, and the promise of signIn turns
 * it into true or false. signOut uses the same server call without a name.
 */
import { element } from "../../../src/shared/markup.ts";
import { postToServer } from "../apps/page/app-server.ts";

const styles = `
  :host { color-scheme: light; }
  dialog { border: 0; border-radius: 16px 16px 0 0; bottom: 0; box-sizing: border-box; color: #222; font: 16px/1.5 system-ui, sans-serif; margin: auto auto 0; max-width: 480px; padding: 24px 20px 28px; width: 100%; }
  dialog::backdrop { background: rgba(0, 0, 0, .5); }
  h2 { font-size: 18px; margin: 0 0 4px; }
  p { color: #666; font-size: 14px; margin: 0 0 16px; }
  input { border: 1px solid #ddd; border-radius: 8px; box-sizing: border-box; font: inherit; height: 48px; padding: 0 12px; width: 100%; }
  div { display: flex; gap: 12px; margin-top: 16px; }
  button { background: #f3f3f3; border: 0; border-radius: 24px; color: #222; flex: 1; font: inherit; height: 48px; }
  button[value=yes] { background: #d23f08; color: #fff; }
`;

/** Runs on the page: the app's own sign-in sheet. True when the visitor has signed in. */
export function signIn(): Promise<boolean> {
  const nick = element("input", { value: "暖冬小站", "aria-label": "账号", autocomplete: "username" });
  const dialog = element(
    "dialog",
    {},
    element(
      "form",
      { method: "dialog" },
      element("h2", {}, "App 账号登录"),
      element("p", {}, "登录后可以继续刚才的操作"),
      nick,
      element("div", {}, element("button", {}, "取消"), element("button", { value: "yes" }, "登录")),
    ),
  );
  const host = element("div", { id: "app-sign-in" });
  // The shadow root keeps these broad selectors, such as p and input, off the page, and the page's
  // own rules off the sheet. It must be in the document before showModal, which throws for a
  // detached dialog.
  host.attachShadow({ mode: "open" }).append(element("style", {}, styles), dialog);
  document.body.append(host);
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.onclose = async () => {
      host.remove();
      // The form's method "dialog" closes the sheet and stores the pressed button's value. Only
      // the second button has "yes"; cancelling, the Escape key or a blank name all end in false.
      const name = dialog.returnValue === "yes" && nick.value.trim();
      // Awaited before resolving, so that a caller who gets true can rely on the server having
      // been told.
      if (name) await postToServer("sign-in", { nick: name });
      resolve(!!name);
    };
  });
}

export async function signOut() {
  // An object without a nick is what setAppSession in service.ts takes as signing out.
  await postToServer("sign-in", {});
  return true;
}
