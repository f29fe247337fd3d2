// docs/libraries.md promises that its snippets run on a page that has nothing but the built files.
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { expect, test } from "vitest";
import { root } from "../../build/paths.ts";
import { html, script } from "../../devserver/server/api.ts";
import { eventually, openMarketplace, requested } from "../support/index.ts";

const { marketplace, openPage } = openMarketplace();

/**
 * Read once, while the file loads, because the tests are generated from its content.
 */
const guide = await readFile(join(root, "docs/libraries.md"), "utf8");
/**
 * Takes for each "## " heading the first html block behind it; further blocks of the same section
 * are skipped. The lazy middle part doesn't stop at headings, so a section without a block would
 * take the block of the next section, whose own title would then be absent from the list.
 */
const snippets = [...guide.matchAll(/^## (.*)\n[\s\S]*?^```html\n([\s\S]*?)^```$/gm)].map(
  ([, title = "", markup = ""]) => [title, markup] as const,
);

/** What each one has to request, besides its script, or to write to the console. */
const effects: Record<string, RegExp> = {
  "Errors: `Faultline2`": /log\.shop\.example\/faultline\.3/,
  "Errors: `Tracker`": /log\.shop\.example\/fsp\.1\.1\?.*msg=the%20cart%20is%20empty/,
  "Steps of a program: `batTrack`": /\/codetrack\.1\.1\?msg=.*cart\.open/,
  "Monitoring: `__vigilo`": /log\.shop\.example\/api\/v1\/jssdk\/upload/,
  "Monitoring, older: `obslyReporter`": /\/api\/v1\/jssdk\/upload\?.*shop/,
  "Monitoring: `_apm`": /log\.shop\.example\/apm_web_logs\?a=shop/,
  "Experience statistics: `ZEV`": /\/codetrack\.1\.3\?msg=.*cart/,
  "Page views and clicks: `tallyx`": /log\.shop\.example\/shop\.cart\.open\?.*items%3D2/,
  "Page views and clicks: `VoduPathlo`": /log\.shop\.example\/view\?.*clicked.*item%3D5/,
  "Page views and clicks, in apps too: `statora_universal`": /log\.shop\.example\/shop\.cart\.open/,
  "The API gateway: `lib.gatx`": /api\.m\.shop\.example\/h5\/shop\.cart\.read\/1\.0\//,
  "Sign-in: `lib.login`": /^\/\/login\.m\.vendaro\.com\/login\.htm\?redirectURL=.*&from=shop/,
  "The apps' bridge: `Breezel`": /^HY_NOT_SUPPORT_DEVICE$/,
  "Toasts, windows, position: `Orvq`": /^the toast is gone$/,
  "Modules: `rozadere`": /\/dist\/@orvq\/pcom-cookie\/1\.0\.1\/index\.js/,
  "Modules of older pages: `TESSEL`": /^2 scripts$/,
  "Dialogs and forms: `korb`": /^asked$/,
  "The marketplace's top bar: `VNDQ.Global`": /^4 items$/,
  "Opening an app: `$cbmq`": /^intent:\/\/open\?url=https%3A%2F%2Fshop\.example%2Fcart/,
  "Opening Tradelyn's app: `$gourd`": /^shopapp:\/\/cart\?/,
};

// Array equality is ordered: the guide's headings have to come in the order of the keys above. It
// also fails when the expression finds no snippet at all, in which case nothing below would be
// tested.
test("each library has a snippet", () => {
  expect(snippets.map(([title]) => title)).toEqual(Object.keys(effects));
});

test.each(snippets)("%s", async (title, markup) => {
  // A plain file server: it knows no combos.
  marketplace.addRoute({
    host: "shop.example",
    path: "/dist/*",
    async handle({ params }) {
      const code = await marketplace.content.file(String(params["*"]));
      return code === undefined ? undefined : script(code);
    },
  });
  // The empty icon keeps the browser from asking shop.example for a favicon.
  const document = `<!doctype html><link rel="icon" href="data:,">\n${markup}`;
  marketplace.addRoute({ host: "shop.example", path: "/", handle: () => html(document) });
  // The device hangs on the first word of the heading, so rewording an "Opening" heading also
  // changes the browser that its snippet runs in.
  const device = title.startsWith("Opening") ? "android" : "desktop";
  const page = await openPage("http://shop.example/", { device });
  if (markup.includes("<button")) await page.click("button");
  // Addresses and console lines share one list, so a pattern may match either. Anchored ones such
  // as /^asked$/ need an entry that is exactly that.
  await eventually(() => [...page.requestedUrls, ...page.logs]).toContainEqual(
    expect.stringMatching(effects[title]!),
  );
  expect(page.errors).toEqual([]);
  // The group's own hosts are out of reach for others.
  expect(requested(page, "orvqcdn.com")).toEqual([]);
});
