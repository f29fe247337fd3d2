import { element } from "../../shared/markup";
import styles from "../smartbanner/smart-banner.css?inline";

export { initSmartbanner } from "../smartbanner/banner";
export { callupVendaro } from "../smartbanner/call-up";

document.head.append(element("style", {}, styles));
