/**
 * Works out where a picker goes on the page and which orientation classes it gets. place() starts
 * from the host's position, aligns the picker sideways, then chooses the side above or below and
 * writes the result as inline styles. The picker must already be in the page, since it is
 * measured.
 */
export interface Orientation {
  x: "auto" | "left" | "right";
  /** The picker's edge that faces the host: "top" puts it below. */
  y: "auto" | "top" | "bottom";
}

const gapPx = 6;
const windowMarginPx = 10;
const zIndexStep = 10;
const orientClass = (side: string) => `datepicker-orient-${side}`;

/** Puts a drop-down picker under or over its host. In an input group, the button's size counts. */
export function place(picker: JQuery, host: JQuery, button: JQuery | undefined, { x, y }: Orientation) {
  const { left: hostLeft = 0, top: hostTop = 0 } = host.offset() ?? {};
  const { width: hostWidth, height: hostHeight } = outerSize(button ?? host);
  const { width, height } = outerSize(picker);
  const { clientWidth, clientHeight } = document.documentElement;

  // With "auto", a host at 700 and a picker 200 wide in a window of 800 reach 900, so left becomes
  // 800 - 200 - 10 = 590.
  let left = hostLeft;
  if (x === "right") left += hostWidth - width;
  else if (x === "auto" && hostLeft < 0) left = windowMarginPx;
  else if (x === "auto" && hostLeft + width > clientWidth) left = clientWidth - width - windowMarginPx;

  // offset() counts from the top of the document, so scrollY turns both distances into room inside
  // the window.
  const roomAbove = hostTop - scrollY;
  const roomBelow = scrollY + clientHeight - hostTop - hostHeight;
  const roomierEdge = roomBelow >= roomAbove ? "top" : "bottom";
  const edge = y === "auto" ? roomierEdge : y;
  const paddingTop = Number.parseFloat(picker.css("padding-top"));
  const top = edge === "top" ? hostTop + hostHeight + gapPx : hostTop - height - paddingTop - gapPx;

  picker
    .removeClass(["top", "bottom", "left", "right"].map(orientClass))
    .addClass([x === "auto" ? "left" : x, edge].map(orientClass))
    .css({ top: `${top}px`, left: `${left}px`, zIndex: zIndexAbove(host) });
}

const outerSize = (element: JQuery) => ({
  width: element.outerWidth() ?? 0,
  height: element.outerHeight() ?? 0,
});

/**
 * One step above the host's nearest ancestor with a z-index: 1050 gives 1060. Without such an
 * ancestor, "" clears the inline value.
 */
function zIndexAbove(host: JQuery) {
  const ancestors = host.parents().get();
  const nearest = ancestors.map((parent) => getComputedStyle(parent).zIndex).find((z) => z !== "auto");
  return nearest ? Number(nearest) + zIndexStep : "";
}
