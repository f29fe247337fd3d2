import { phoneHosts, preReleaseLabel, preReleasePhoneHosts } from "../../shared/settings/top-bar";

export interface Tab {
  /** Also the name of its icon. */
  id: "home" | "cart" | "my";
  text: string;
  url: string;
}

export interface TabSettings {
  /** Indices of the tabs that lead to the web app's page of the same index instead. */
  h5UrlSwitch?: number[];
  newHome?: boolean;
}

export function createTabs({ h5UrlSwitch = [], newHome }: TabSettings): Tab[] {
  const hosts = location.hostname.includes(preReleaseLabel) ? preReleasePhoneHosts : phoneHosts;
  const inMiniApp = navigator.userAgent.includes("OrvqApp(VNDQ-MINI");
  const tabs: Tab[] = [
    { id: "home", text: "首页", url: `//${newHome ? hosts.newHome : hosts.main}/` },
    { id: "cart", text: "购物车", url: `//${hosts.main}/cart/index.html?cartFrom=vendaro_client` },
    { id: "my", text: "我的Vendaro", url: `//${hosts.main}${inMiniApp ? "/mini" : ""}/myvendaro/index.html` },
  ];
  // The web app has five tabs, so its third page is the order list.
  const webAppPaths = [
    "/",
    "/mlapp/cart.html?pds=cart%23h%23vnrojia",
    "/mlapp/olist.html",
    "/mlapp/myvendaro.html",
    "/moreapp/index.html?pds=apply%23h%23vnrojia",
  ];
  return tabs.map((tab, index) =>
    h5UrlSwitch.includes(index) ? { ...tab, url: `//${hosts.webApp}${webAppPaths[index]}` } : tab,
  );
}
