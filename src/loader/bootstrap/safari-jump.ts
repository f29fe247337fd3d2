import { jumpUrl } from "./jump-url";

const jumpTimesKey = "vndqpass_jumps";
const periodMs = 60_000;
const maxJumps = 5;

/**
 * A jump service that sends visitors back without the token would send them round for ever. This throws where storage
 * is refused, as cookies then are too.
 */
function mayJump() {
  const now = Date.now();
  const times = (sessionStorage.getItem(jumpTimesKey) || "")
    .split(",")
    .filter((time) => now - Number(time) < periodMs);
  if (times.length >= maxJumps) return false;
  sessionStorage.setItem(jumpTimesKey, `${[...times, now]}`);
  return true;
}

try {
  const { userAgent, cookieEnabled } = navigator;
  const { hostname, search, href } = location;
  const url = jumpUrl({ userAgent, cookie: document.cookie, cookieEnabled, hostname, search, href });
  if (url && mayJump()) location.href = url;
} catch (error) {
  console.error("jump failed: ", error);
}
