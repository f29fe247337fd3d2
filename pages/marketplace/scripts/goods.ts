import { requestJsonp } from "../../../src/shared/network/jsonp";
import { contentHost } from "../../../src/shared/settings/top-bar";
import { fillFloor } from "../../shared/fill-floor";

const callbackName = "onHomeGoods";
const timeoutMs = 15_000;

const show = (markup?: unknown) => fillFloor(document.getElementById("goods"), markup);

requestJsonp(`//${contentHost}/go/rgn/home/goods.php?callback=${callbackName}`, callbackName, {
  timeoutMs,
}).then(show, () => show());
