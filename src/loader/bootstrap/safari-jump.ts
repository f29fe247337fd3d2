import { jumpAddress } from "./jump-address";

try {
  const { userAgent, cookieEnabled } = navigator;
  const { hostname, search, href } = location;
  const address = jumpAddress({ userAgent, cookie: document.cookie, cookieEnabled, hostname, search, href });
  if (address) location.href = address;
} catch (error) {
  console.error("jump failed: ", error);
}
