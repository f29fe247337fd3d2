/** Shows the item's first image, which needs none of our scripts. */
export default function showFirstImage() {
  const detail = window._DATA_Detail || {};
  const { item } = detail.ModuleDatas || detail;
  const [url] = item?.images || [];
  if (!url) return;
  const image = new Image();
  image.alt = "";
  image.src = url;
  document.getElementById("J_gallery")!.appendChild(image);
}
