import { requestJsonp } from "../../../src/shared/network/jsonp";
import { contentHost } from "../../../src/shared/settings/top-bar";
import { fillFloor } from "../../shared/fill-floor";

const callbackName = "onHomeGoods";
const timeoutMs = 15_000;

fillFloor(document.getElementById("goods"), (show) => {
  const url = `//${contentHost}/go/rgn/home/goods.php?callback=${callbackName}`;
  requestJsonp(url, callbackName, { timeoutMs }).then(show, () => show());
});
