/*
 * Builds one dialog on load, with links to the first host of each list, and opens it on demand.
 */
import { mallCartHosts, mallHomeHosts, memberCentreHosts } from "../../src/shared/settings/mall";
import { linkPanel } from "./widgets";

const dialog = linkPanel("导航", [
  ["首页", `//${mallHomeHosts[0]}/`],
  ["购物车", `//${mallCartHosts[0]}/cart/myCart.htm`],
  ["会员中心", `//${memberCentreHosts[0]}/`],
]);

export default { open: () => dialog.showModal() };
