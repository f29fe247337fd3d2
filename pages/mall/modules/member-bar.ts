import { followVisitor, mallNamespace } from "../../../src/mallnav/api";
import { element } from "../../../src/shared/markup";
import { fetchCartCount } from "./cart-count";

/** The strip above a campaign page. Its markup invites to sign in; this greets who has. */
export default function memberBar(bar: HTMLElement) {
  const { Global, globalToolFn: toolkit } = mallNamespace();
  const greeting = bar.querySelector(".greeting");
  const cart = bar.querySelector(".cart");
  if (!greeting || !cart) return;
  const [invitation, cartLabel] = [greeting.innerHTML, cart.innerHTML];
  followVisitor(Global, ({ isLogin, nick }) => {
    greeting.classList.remove("until-known");
    cart.innerHTML = cartLabel;
    if (!isLogin) {
      greeting.innerHTML = invitation;
      greeting.querySelector(".sn-login")?.setAttribute("href", toolkit.getLoginUrl());
      return;
    }
    // The nick is escaped already.
    greeting.innerHTML = `Hi，<b class="sn-user-nick">${nick}</b>`;
    const signOut = element("a", { href: toolkit.getLogoutUrl() }, "退出");
    greeting.append(signOut);
    fetchCartCount((count) => {
      // It may have come too late, for another visitor.
      if (signOut.isConnected) cart.append(element("b", { class: "mc-count" }, count), "件");
    });
  });
}
