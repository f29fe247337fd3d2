import { element } from "../../shared/markup";

const inputLifeMs = 100;

/**
 * Copies with the old command, which web views allow where they refuse the newer interface. The result tells
 * whether the text is on the clipboard. `onDue` may wrap the removal of the helper input.
 */
export async function copyText(text: string, onDue = (remove: () => void) => remove()) {
  // Selecting scrolls to the input, so it lies in the viewport. Where a page sizes by border box, padding would
  // leave no room for the text, and Chrome would copy nothing while reporting success. Safari zooms in on smaller text.
  const style = `position:absolute;top:${scrollY}px;left:0;width:1px;padding:0;border:0;opacity:0;font-size:16px`;
  const input = document.body.appendChild(element("input", { id: "copyInput", readonly: true, style }));
  input.value = text;
  input.select();
  // All that iOS selects in a read-only field.
  input.setSelectionRange(0, text.length);
  setTimeout(() => onDue(() => input.remove()), inputLifeMs);
  if (document.execCommand("copy")) return true;
  if (!navigator.clipboard) return false;
  return navigator.clipboard.writeText(text).then(
    () => true,
    () => false,
  );
}
