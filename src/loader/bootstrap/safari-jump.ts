import { jumpUrl } from "./jump-url";

try {
  const { userAgent, cookieEnabled } = navigator;
  const { hostname, search, href } = location;
  const url = jumpUrl({ userAgent, cookie: document.cookie, cookieEnabled, hostname, search, href });
  if (url) location.href = url;
} catch (error) {
  console.error("jump failed: ", error);
}
