import { requestJsonp } from "../../../src/shared/network/jsonp";
import { contentHost } from "../../../src/shared/settings/top-bar";
import { fillFloor } from "../../shared/fill-floor";

const callbackName = "onHomeGoods";
/** Long, since the floor says by itself that its goods are late, and they are still welcome then. */
const timeoutMs = 120_000;

fillFloor(document.getElementById("goods"), (show) => {
  const url = `//${contentHost}/go/rgn/home/goods.php?callback=${callbackName}`;
  requestJsonp(url, callbackName, { timeoutMs }).then(show, () => show());
});
