import { requestJsonp } from "../../../src/shared/jsonp";
import { contentHost } from "../../../src/shared/settings/top-bar";

const callbackName = "onHomeGoods";
const timeoutMs = 15_000;

/** The response is our editors' markup. Without it, the shell's link to the goods stays. */
function show(markup: unknown) {
  const floor = document.getElementById("goods");
  if (floor && typeof markup === "string") floor.innerHTML = markup;
}

requestJsonp(`//${contentHost}/go/rgn/home/goods.php?callback=${callbackName}`, callbackName, {
  timeoutMs,
}).then(show, (reason) => console.warn(`The goods didn't load: ${reason}`));
