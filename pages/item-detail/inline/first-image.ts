/** Shows the item's first image, which needs none of our scripts. */
export default function showFirstImage() {
  const detail = window._DATA_Detail || {};
  const { item } = detail.ModuleDatas || detail;
  const [url] = item?.images || [];
  if (!url) return;
  const image = new Image();
  image.alt = "";
  image.src = url;
  const show = () => document.getElementById("J_gallery")!.appendChild(image);
  show();
  // While scripts are on their way, WebKit first paints in a layout that finds enough to see. The image's own room is
  // kept, so its arrival causes none: LocalFrameView::checkAndDispatchDidReachVisuallyNonEmptyState.
  image.onload = () => image.isConnected && show();
}
