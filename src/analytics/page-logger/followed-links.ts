import { appendQuery } from "../../shared/query";
import { encodeText } from "../../shared/text-encoding";
import { clickSettings, spm } from "./link-position";
import { quietly } from "./logger";
import { pairs } from "./pairs";
import { record } from "./record";

const addresses = new WeakMap<Element, { own: string; followed: string }>();

/** Gives each link that is followed its position code, so that the next page knows where it came from. */
export function watchClicks() {
  // Opening a link in a new tab from its menu, or with the middle button, fires no click.
  for (const event of ["mousedown", "click"]) document.addEventListener(event, handle, true);
}

function handle({ type, target }: Event) {
  quietly(() => {
    const element = target as Element;
    const link = element.closest<HTMLAnchorElement>("a[href],area[href]");
    if (link) markFollowed(link);
    if (type === "click") recordClick(element);
  });
}

function markFollowed(link: HTMLAnchorElement) {
  const address = link.getAttribute("href")!.trim();
  const known = addresses.get(link);
  const isMarked = known?.followed === address;
  if (isMarked && link.getAttribute("data-spm-anchor-id")) return;
  if (!address || !/^https?:$/.test(link.protocol) || isOnThisPage(link, address)) return;

  const code = spm(link);
  link.setAttribute("data-spm-anchor-id", withoutTag(code));
  const own = isMarked ? known.own : address;
  if (/[?&]spm=/.test(own)) return;
  const followed = appendQuery(own, `spm=${encodeText(code).replace(/%2F/g, "/")}`);
  addresses.set(link, { own, followed });
  link.setAttribute("href", followed);
}

/** With another query, a jump within the page would load it again. */
function isOnThisPage(link: HTMLAnchorElement, address: string) {
  return address.includes("#") && link.href.split("#")[0] === location.href.split("#")[0];
}

/** Elements can name the record of their clicks in the markup. */
function recordClick(element: Element) {
  const marked = element.closest("[data-spm-click]");
  if (!marked) return;
  const { gostr, name = "" } = clickSettings(marked);
  if (!gostr) return;
  record(gostr, "CLK", pairs({ spm: withoutTag(spm(marked)), name }));
}

const withoutTag = (code: string) => code.slice(0, code.lastIndexOf("."));
