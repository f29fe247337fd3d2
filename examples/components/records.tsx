/*
 * Counts the reports that the tracked links cause and shows the latest one. Two sources feed one
 * state: the records that are watched, and the window event for coming back from a link.
 */
import { h, useEffect, useState } from "../../src/platform/components";
import { watchRecords } from "../page-logger/sent-records";

/** What the links above have had the page logger send. */
export function Records() {
  const [{ seen, clicked, latest }, setCounts] = useState({ seen: 0, clicked: 0, latest: "" });

  // Runs once, after the first render. Its callbacks would go on seeing the counts of that render,
  // so each update starts from the `counts` it is given.
  useEffect(() => {
    watchRecords(({ path, fields, own }) => {
      // Leaves out whatever else the page reports, so the figures cover the goods links alone.
      if (!path.startsWith("/shop.components.goods")) return;
      const isClick = fields.gmkey === "CLK";
      setCounts((counts) => ({
        seen: counts.seen + (isClick ? 0 : 1),
        clicked: counts.clicked + (isClick ? 1 : 0),
        latest: own.name ?? "",
      }));
    });
    const onClickBack = ({ detail }: WindowEventMap["tracker-link-click-back"]) =>
      setCounts((counts) => ({ ...counts, latest: `back from ${detail.href}` }));
    window.addEventListener("tracker-link-click-back", onClickBack);
    return () => window.removeEventListener("tracker-link-click-back", onClickBack);
  }, []);

  return (
    <p className="records">
      These links reported <b id="seen">{seen}</b> seen, <b id="clicked">{clicked}</b> clicked
      {latest && <span>. Latest: {latest}</span>}
    </p>
  );
}
