import { mallNamespace } from "../../../src/mallnav/api";
import { element } from "../../../src/shared/markup";
import { fetchCartCount } from "./cart-count";

/** The strip above a campaign page. Its markup invites to sign in; this greets who has. */
export default function memberBar(bar: HTMLElement) {
  const { Global, globalToolFn: toolkit } = mallNamespace();
  const greeting = bar.querySelector(".greeting");
  Global.loginStatusReady(({ isLogin, nick }) => {
    greeting?.classList.remove("until-known");
    bar.querySelector(".sn-login")?.setAttribute("href", toolkit.getLoginUrl());
    if (!isLogin || !greeting) return;
    // The nick is escaped already.
    greeting.innerHTML = `Hi，<b class="sn-user-nick">${nick}</b>`;
    greeting.append(element("a", { href: toolkit.getLogoutUrl() }, "退出"));
    fetchCartCount((count) =>
      bar.querySelector(".cart")?.append(element("b", { class: "mc-count" }, count), "件"),
    );
  });
}
