import { html } from "../../devserver/server/api.ts";
import type { Measurement } from "../measurement.ts";
import { median } from "../median.ts";
import { firstVisit, type Visit } from "./first-visit.ts";
import { slowPhoneDescription } from "./phone.ts";
import { type MeasuredPage, takeStaticCopy } from "./static-copy.ts";

const rounds = 9;

/** The measurement of a page beside a static copy of its first screen, both up to their largest paint. */
export function compareWithStaticCopy(name: string, page: MeasuredPage): Measurement {
  return {
    title: `${name} on a phone: ${slowPhoneDescription}`,
    notes:
      `Median of ${rounds} first visits, taken in turns.\n` +
      "The static copy is the same first screen with its style sheets in the head and no scripts.",

    async run({ marketplace, browser }) {
      const copy = { ...page, url: new URL("/static-copy", page.url).href };
      const copyHtml = await takeStaticCopy(browser, page);
      const { hostname, pathname } = new URL(copy.url);
      marketplace.addRoute({ host: hostname, path: pathname, handle: () => html(copyHtml) });

      const pageVisits: Visit[] = [];
      const copyVisits: Visit[] = [];
      // In turns, so that a busy moment of this machine hits both.
      for (let round = 0; round < rounds; round++) {
        pageVisits.push(await firstVisit(browser, page));
        copyVisits.push(await firstVisit(browser, copy));
      }
      const contents = new Set([...pageVisits, ...copyVisits].map((visit) => visit.largestContent));
      if (contents.size > 1) throw new Error(`The largest paints differ: ${[...contents].join(", ")}`);

      const paintMs = (visits: Visit[]) => median(visits.map((visit) => visit.largestPaintMs));
      const row = (title: string, visits: Visit[]) => ({
        page: title,
        "largest paint, ms": Math.round(paintMs(visits)),
        "scripts before it, KB": (median(visits.map((visit) => visit.scriptBytes)) / 1024).toFixed(1),
        "times the static copy": (paintMs(visits) / paintMs(copyVisits)).toFixed(2),
      });
      return [row("as it ships", pageVisits), row("static copy", copyVisits)];
    },
  };
}
