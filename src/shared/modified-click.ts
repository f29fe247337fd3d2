/** A click by which the browser opens the link elsewhere: in a tab or window of its own. Scripts leave it alone. */
export const isModifiedClick = ({ ctrlKey, metaKey, shiftKey, altKey }: MouseEvent) =>
  ctrlKey || metaKey || shiftKey || altKey;
