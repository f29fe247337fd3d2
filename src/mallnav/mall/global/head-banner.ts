import type Countdown from "../../../platform/tessel/entries/countdown";
import type Template from "../../../platform/tessel/entries/xtemplate";
import type { Tessel } from "../../../platform/tessel/page-framework";
import { openAnew } from "../../../shared/open-anew";
import { mallTimeHosts } from "../../../shared/settings/mall";
import { valueAt } from "../../../shared/values/objects";
import { serviceUrl } from "../common/environment";

const secondsPerDay = 86_400;
/** Name, base and digits of each hand; "u" is tenths of a second. */
const clock = ["d", 99, 2, "h", 24, 2, "m", 60, 2, "s", 60, 2, "u", 10, 1];

export function declareHeadBanner(framework: Tessel) {
  framework.add(
    "mui/mosaiko-act-headbanner",
    (_, node: Tessel["Node"]) => (banner: HTMLElement) => startCountdown(framework, node, banner),
    { requires: ["node"] },
  );
}

/** Counts down to the time that the banner names, by the server's clock, and then reloads the page. */
function startCountdown(framework: Tessel, node: Tessel["Node"], banner: HTMLElement) {
  const boxes = node.all(banner).all(".J_count_bx");
  const display = boxes.one(".inner");
  const template = boxes.one(".J_xtpl");
  const targetTime = parseTime(template?.attr("data-sysSetTime") || "");
  if (!display || !template || !targetTime) return;

  framework.use(
    "gallery/countdown/1.3/index, xtemplate, io",
    (_, Clock: typeof Countdown, Markup: typeof Template, request: Tessel["IO"]) => {
      const markup = new Markup(template.html() || "");
      const success = (response: unknown) => {
        const serverSeconds = Number(valueAt(response, "time"));
        const leftTime = Math.floor(targetTime / 1000) - serverSeconds;
        // A countdown that starts at zero would reload the page for ever.
        if (!serverSeconds || leftTime <= 0) return;
        display.html(markup.render({ isGTDay: leftTime >= secondsPerDay }));
        display.attr("data-config", JSON.stringify({ leftTime }));
        // A computer that wakes up has no connection yet.
        const reload = () => (navigator.onLine ? location.reload() : openAnew());
        new Clock({ el: display[0]!, clock }).notify(0, reload);
        boxes.show();
      };
      request({ dataType: "jsonp", url: serviceUrl(mallTimeHosts, "/t/gettime"), success });
    },
  );
}

/** NaN when it is no time. Safari refuses "2025-01-31 20:00:00", which is how editors write it. */
function parseTime(text: string) {
  const [year = Number.NaN, month = Number.NaN, day = 1, ...time] = text
    .trim()
    .split(/[-\s:]+/)
    .map(Number);
  return Date.parse(text) || new Date(year, month - 1, day, ...time).getTime();
}
