import { attempt } from "../../shared/guarded";
import { navigate } from "../../shared/urls/safe-url";

/** Inside WeChat, the page logger knows the URL by which one of ours may be opened. */
export function addUniversalSearch(url: string) {
  const inWeChat = navigator.userAgent.includes("MicroMessenger");
  return (inWeChat && attempt(() => window.tallyx?.getJumpLink?.(url))) || url;
}

export function navigateTo(url: string) {
  navigate(addUniversalSearch(url));
}

export function redirectTo(url: string) {
  const target = addUniversalSearch(url);
  navigate(target, { replace: true });
  return target;
}
