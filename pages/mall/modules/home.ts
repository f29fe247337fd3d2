import LMR from "../../../src/mallnav/mall/pc/entries/index-pc";
import plugins from "../../../src/mallnav/mall/pc/entries/plugin-pc";
import { fetchCartCount } from "./cart-count";

export default function start() {
  const { Global } = LMR;
  LMR.init();
  Global.loginStatusReady(({ isLogin }) => isLogin && fetchCartCount(plugins.setCartNum));
  Global.fire("mainReady");
}
