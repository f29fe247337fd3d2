/*
 * Builds the Facebook sign-in dialog once and changes it afterwards by toggling classes or
 * appending to it. No reference to the panel is kept: each function looks it up by id, so calls
 * made before it is mounted do nothing.
 */
import { element } from "../../../shared/markup";
import { asRecord, asString } from "../../../shared/values/objects";
import { closeIcon } from "../widgets/widget";

const panelId = "fb-login-popup";
const title = "Sign in to tradelyn with Facebook";

const findPanel = () => document.getElementById(panelId);

export function mountPanel(onClose: () => void) {
  // A second panel would repeat the id, and lookups would go on finding the first.
  if (findPanel()) return;
  // The kit draws its button into this element.
  const loginButton = element("div", {
    class: "fb-login-button",
    "data-size": "large",
    "data-button-type": "login_with",
    "data-layout": "default",
    "data-auto-logout-link": "false",
    "data-use-continue-as": "true",
    "data-width": "",
    "data-onlogin": "fbOnlogin",
    "data-scope": "public_profile,email",
  });
  document.body.append(
    element(
      "div",
      { id: panelId, class: panelId, role: "dialog", "aria-label": title, lang: "en", dir: "ltr" },
      element(
        "div",
        { class: "title-box" },
        element("p", { class: "title" }, title),
        closeIcon({ onclick: onClose }, "close"),
      ),
      element("div", { class: "button-box" }, loginButton),
    ),
  );
}

/**
 * The second argument makes `toggle` set the class rather than flip it, so repeating a call
 * changes nothing.
 */
export const setPanelShown = (isShown: boolean) => findPanel()?.classList.toggle("show", isShown);

export const showLoginButton = () => findPanel()?.querySelector(".button-box")?.classList.add("show");

/** The account is as the kit gives it, which may be without name and address. */
export function addAccountCard(account: unknown, onTap: () => void) {
  const { name, email } = asRecord(account);
  // Destructuring takes the first whole character, so "anna" gives "a", shown as "A". An empty
  // name leaves the avatar blank.
  const [initial = ""] = asString(name);
  findPanel()?.append(
    element(
      "button",
      { type: "button", class: "fb-user-info", onclick: onTap },
      element("span", { class: "avatar" }, initial.toUpperCase()),
      element(
        "span",
        { class: "user-info-box" },
        element("span", { class: "user-name" }, asString(name)),
        element("span", { class: "user-email" }, asString(email)),
      ),
    ),
  );
}
