/*
 * Decides from values in the page and in local storage whether to show the notice of a changed
 * agreement, and shows it as a modal dialog. `initDialog` makes the decision and leaves quietly
 * when an input or the message is missing. `showReminder` builds the dialog, and its `close`
 * undoes the scroll lock and the hold on the focus.
 */
import { holdFocus } from "../../shared/hold-focus";
import { element } from "../../shared/markup";
import { localStore } from "../../shared/storage";
import { decodeSafely } from "../../shared/urls/query";

/** The first value of a query key, or "". */
function getQueryValue(name: string) {
  // Only the first "=" separates key from value: for "?a=b=c" the value of "a" is "b=c".
  const pairs = location.search.slice(1).split("&");
  const pair = pairs.find((pair) => pair.startsWith(`${name}=`));
  return decodeSafely(pair?.slice(name.length + 1) ?? "");
}

const inputValue = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)?.value;

/** Tells the reader, once for each revision, that the agreement has changed. */
export function initDialog() {
  if (inputValue("needRemind") !== "y" || getQueryValue("renderpopup") === "n") {
    document.querySelector(".dialog")?.remove();
    return;
  }
  const agreementId = inputValue("agreementId");
  const revision = inputValue("revisionNum");
  const message = document.getElementById("remindContentDiv");
  if (agreementId === undefined || revision === undefined || !message) return;
  // Agreement 12 in revision 3 has the key "12-3", so revision 4 brings the notice up again.
  const key = `${agreementId}-${revision}`;
  if (localStore.get(key) === "y") return;
  // Stored before the dialog opens, so a reader who leaves without pressing the button doesn't see
  // it again.
  localStore.set(key, "y");
  showReminder(message.innerHTML);
}

function showReminder(markup: string) {
  const body = element("div", { class: "dialog-body" });
  body.innerHTML = markup;
  const button = element(
    "button",
    { id: "remindDialogBtn", type: "button", class: "btn btn-primary", onclick: close },
    "确定",
  );
  const box = element(
    "div",
    { class: "dialog-box", role: "dialog", "aria-modal": "true", "aria-label": "协议变更提醒" },
    element("div", { class: "dialog-content" }, body, element("div", { class: "dialog-footer" }, button)),
  );
  const dialog = element("div", { class: "dialog" }, element("div", { class: "dialog-mask" }), box);
  document.body.append(dialog);
  document.body.style.overflow = "hidden";
  const returnFocus = holdFocus(box, button);
  button.focus();

  // The dialog goes first, then the focus returns to the page. The empty `overflow` hands
  // scrolling back to the style sheets.
  function close() {
    dialog.remove();
    returnFocus();
    document.body.style.overflow = "";
  }
}
