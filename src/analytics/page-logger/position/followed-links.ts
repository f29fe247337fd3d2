import { appendQuery } from "../../../shared/urls/query";
import { encodeText } from "../../../shared/values/text-encoding";
import { pairs } from "../../common/pairs";
import { quietly } from "../../common/quietly";
import { record } from "../logs/record";
import { clickSettings, spm } from "./link-position";

/** The `href` that a link had, and the one that it was given. */
const rewritten = new WeakMap<Element, { original: string; followed: string }>();

/** With a position, or where the server checks a signature against all parameters: nothing may be added. */
const isComplete = /[?&](?:spm=|(?:[\w-]*[_-])?(?:sign|signature|sig|hmac)=[^&#]{8})/i;

/** Gives each link that is followed its position code, so that the next page knows where it came from. */
export function watchClicks() {
  // Opening a link in a new tab from its menu, or with the middle button, fires no click.
  for (const event of ["mousedown", "click"]) document.addEventListener(event, handle, true);
}

function handle({ type, target }: Event) {
  quietly(() => {
    if (!(target instanceof Element)) return;
    const link = target.closest<HTMLAnchorElement>("a[href],area[href]");
    if (link) markFollowed(link);
    if (type === "click") recordClick(target);
  });
}

function markFollowed(link: HTMLAnchorElement) {
  const href = link.getAttribute("href")?.trim() ?? "";
  const known = rewritten.get(link);
  const isMarked = known?.followed === href;
  if (isMarked && link.getAttribute("data-spm-anchor-id")) return;
  if (!href || !/^https?:$/.test(link.protocol) || isOnThisPage(link, href)) return;

  const code = spm(link);
  link.setAttribute("data-spm-anchor-id", withoutTag(code));
  const original = isMarked ? known.original : href;
  if (isComplete.test(original)) return;
  const followed = appendQuery(original, `spm=${encodeText(code).replace(/%2F/g, "/")}`);
  rewritten.set(link, { original, followed });
  link.setAttribute("href", followed);
}

/** With another query, a jump within the page would reload it. */
function isOnThisPage(link: HTMLAnchorElement, href: string) {
  return href.includes("#") && link.href.split("#")[0] === location.href.split("#")[0];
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
