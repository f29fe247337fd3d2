import { html } from "../../devserver/server/api.ts";
import type { Measurement } from "../measurement.ts";
import { median } from "../median.ts";
import { slowPhoneDescription } from "./phone.ts";
import { type MeasuredPage, takeStaticCopy } from "./static-copy.ts";
import { measureVisit, type Visit } from "./visit.ts";

const rounds = 5;

/** A page that is served with its first screen, and the rows that compare this with the page's own rendering. */
export const waysToServe = (page: MeasuredPage): [MeasuredPage, Record<string, MeasuredPage>] => [
  page,
  {
    "first screen from the server": page,
    "the same, repeat visit": { ...page, repeatsOnce: "window.__INIT_DATA && !window.__earlyTaps" },
    "rendered in the browser": { ...page, url: `${page.url}?zvh_ssr=off` },
  },
];

/**
 * The measurement of a page beside a static copy of its first screen, both up to their largest paint. `ways`
 * holds the rows, where the page can be opened in several.
 */
export function compareWithStaticCopy(
  name: string,
  page: MeasuredPage,
  ways: Record<string, MeasuredPage> = { "as it ships": page },
): Measurement {
  return {
    title: `${name} on a phone: ${slowPhoneDescription}`,
    notes:
      `Median of ${rounds} visits, taken in turns; first visits unless the row says otherwise.\n` +
      "The static copy is the same first screen with its style sheets in the head and no scripts.",

    async run({ marketplace, browser }) {
      const copy = { ...page, url: new URL("/static-copy", page.url).href };
      const copyHtml = await takeStaticCopy(browser, page);
      const { hostname, pathname } = new URL(copy.url);
      marketplace.addRoute({ host: hostname, path: pathname, handle: () => html(copyHtml) });

      const copyVisits: Visit[] = [];
      const rows = [
        ...Object.entries(ways).map(([title, way]) => ({ title, way, visits: [] as Visit[] })),
        { title: "static copy", way: copy, visits: copyVisits },
      ];
      // In turns, so that a busy moment of this machine hits all.
      for (let round = 0; round < rounds; round++) {
        for (const { way, visits } of rows) visits.push(await measureVisit(browser, way));
      }
      const contents = new Set(rows.flatMap(({ visits }) => visits).map((visit) => visit.largestContent));
      if (contents.size > 1) throw new Error(`The largest paints differ: ${[...contents].join(", ")}`);

      const paintMs = (visits: Visit[]) => median(visits.map((visit) => visit.largestPaintMs));
      return rows.map(({ title, visits }) => ({
        page: title,
        "largest paint, ms": Math.round(paintMs(visits)),
        "scripts before it, KB": (median(visits.map((visit) => visit.scriptBytes)) / 1024).toFixed(1),
        "times the static copy": (paintMs(visits) / paintMs(copyVisits)).toFixed(2),
      }));
    },
  };
}
