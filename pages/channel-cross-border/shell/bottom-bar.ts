/*
 * Makes the bar at the foot of a channel page: a tab for each page of the channel, then cart and
 * account, which lie outside it.
 */
import { tabBarMarkup } from "../../../src/mallnav/tab-bars/markup.ts";
import { imageHost } from "../../../src/shared/settings/images.ts";
import { mallCartHosts, mallLoginHosts } from "../../../src/shared/settings/mall.ts";
import { type ChannelPage, channelPages } from "../channel.ts";

/**
 * icon("home", true) ends in home-active.svg, icon("cart") in cart.svg.
 */
const icon = (name: string, isActive = false) =>
  `//${imageHost}/tab-bar/${name}${isActive ? "-active" : ""}.svg`;

const outside = (name: string, title: string, href: string) => ({
  title,
  href,
  pageId: name,
  icon: icon(name),
  opensWindow: true,
});

export function bottomBar(current: ChannelPage) {
  // A page's key is also the file name of its icon, and the order of the keys is the order of the
  // tabs. The active tab is found by id, so two pages must not share one. The href is a bare path,
  // which works because the channel's pages have the same host.
  const channelTabs = Object.entries(channelPages).map(([name, { id, title, path }]) => {
    const isActive = id === current.id;
    return { title, href: path, pageId: id, icon: icon(name, isActive), isActive };
  });
  return tabBarMarkup("lmg-website-tabbar", [
    ...channelTabs,
    outside("cart", "购物车", `//${mallCartHosts[0]}/cart/myCart.htm`),
    outside("account", "我的", `//${mallLoginHosts[0]}/`),
  ]);
}
