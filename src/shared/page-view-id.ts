/** A new id for a page view; everything that the page asks for carries it. */
export function makePageViewId() {
  const uuid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx".replace(/[xy]/g, (place) => {
    const digit = Math.floor(Math.random() * 16);
    return (place === "x" ? digit : (digit & 3) | 8).toString(16);
  });
  return `v1-${uuid}-${Date.now()}`;
}
