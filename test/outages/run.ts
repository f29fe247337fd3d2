// Opens every page with each host that it talks to in trouble, and in a tunnel. See README.md.
import { mkdir, writeFile } from "node:fs/promises";
import { availableParallelism } from "node:os";
import { join } from "node:path";
import { root } from "../../build/paths.ts";
import { Marketplace } from "../../devserver/marketplace.ts";
import { launchBrowser } from "../support/browser.ts";
import { shippedVisits, type Visit } from "../support/shipped-visits.ts";
import { type Observation, observe } from "./observe.ts";
import { type OutageName, outages } from "./outages.ts";

/**
 * One visit under one outage. The host is absent when the outage befalls the page as a whole;
 * healthy is the undisturbed visit that the outcome is measured against.
 */
interface Trial {
  visit: Visit;
  healthy: Observation;
  host?: string;
  outage: OutageName;
}

/**
 * Both are regular expressions, and an empty one fits everything. The second is matched against
 * the host and the outage together, so it can pick either.
 */
const [pageFilter = "", troubleFilter = ""] = process.argv.slice(2);
const screenshotFolder = join(root, "node_modules/.cache/outages");
// Most of a visit is waiting.
const visitsAtOnce = Number(process.env.VISITS_AT_ONCE) || 3 * availableParallelism();
/** Shares of the text that the healthy page shows. */
const wholeShare = 0.95;
/** An offer to open the app may stay away. */
const nearlyWholeShare = 0.85;
const minContentShare = 0.5;
/** Enough at the deadline for a long page that is still filling, screen by screen. */
const minStartShare = 0.25;

const marketplace = await new Marketplace().start();
const [browser] = await Promise.all([launchBrowser(marketplace), marketplace.content.manifest()]);
await mkdir(screenshotFolder, { recursive: true });

const visits = (await shippedVisits()).filter(({ name }) => new RegExp(pageFilter).test(name));
const trials: Trial[] = [];
await inPool(visits, availableParallelism(), async (visit) => {
  const healthy = await observe(browser, visit);
  for (const outage of Object.keys(outages) as OutageName[]) {
    // An outage with a handler is tried on each host that the healthy page asked; the others get a
    // single trial without a host. Six hosts, four such outages and the tunnel make 6 * 4 + 1 = 25
    // trials.
    for (const host of outages[outage].handle ? healthy.hosts : [undefined]) {
      if (new RegExp(troubleFilter).test(nameOf(host, outage))) trials.push({ visit, healthy, host, outage });
    }
  }
});

/**
 * A trial counts as failed only if it fails here and again in the second round.
 */
const suspects: Trial[] = [];
await inPool(trials, visitsAtOnce, async (trial) => {
  if (await hasFailed(trial)) suspects.push(trial);
});
let failures = 0;
if (suspects.length) console.log("\nOnce more, nearly alone, since a busy machine holds pages up as well:");
await inPool(suspects, 2, async (trial) => {
  if (await hasFailed(trial)) failures++;
  else console.log(`fine ${labelOf(trial)}`);
});

console.log(`\n${trials.length} trials, ${failures} failed. Screenshots: ${screenshotFolder}`);
await browser.close();
await marketplace.stop();
// A pattern that fits nothing has shown nothing.
process.exitCode = failures || !trials.length ? 1 : 0;

/** Says what is wrong or missing. */
async function hasFailed(trial: Trial) {
  const { visit, healthy, host, outage } = trial;
  const seen = await observe(browser, visit, { host, outage });
  const problems = problemsOf(seen, healthy, outage);
  // With 1000 characters on the healthy page, 960 pass in silence. 900 without a problem are
  // printed as "less", which is no failure either.
  if (!problems.length && seen.text.length >= healthy.text.length * wholeShare) return false;
  const label = labelOf(trial);
  // The name is the same in both rounds, so a screenshot from the second replaces the first.
  if (seen.screenshot)
    await writeFile(join(screenshotFolder, `${label.replaceAll(" ", "_")}.png`), seen.screenshot);
  const shown = `${Math.round((100 * seen.text.length) / healthy.text.length)}% of the text`;
  const notice = seen.notice && `"${seen.notice.replace(/\s+/g, " ").slice(0, 40)}"`;
  console.log(
    problems.length ? "FAIL" : "less",
    `${label}:`,
    [shown, missingText(seen.text, healthy.text), notice, ...problems].filter(Boolean).join("; "),
  );
  return problems.length > 0;
}

function labelOf({ visit, host, outage }: Trial) {
  return `${visit.name} ${visit.device} ${nameOf(host, outage)}`;
}

function nameOf(host: string | undefined, outage: OutageName) {
  return host ? `${host} ${outage}` : outage;
}

/** Where the page's own text breaks off. */
function missingText(shown: string, whole: string) {
  const lines = new Set(shown.split("\n"));
  // Lines of digits and spaces alone, such as a counter's, are passed over, since they may differ
  // between two visits. If no line is missing, the result is undefined and drops out of the
  // message.
  const missing = whole.split("\n").find((line) => /[^\d\s]/.test(line) && !lines.has(line));
  return missing && `no "${missing.trim().slice(0, 20)}"`;
}

function problemsOf(
  { text, finalText, notice, errors, stillAsksFor }: Observation,
  healthy: Observation,
  outage: OutageName,
) {
  // An error that recurs is named once.
  const problems = [...new Set(errors)].map((message) => `uncaught: ${message.slice(0, 120)}`);
  const reaches = (shown: string, share: number) => shown.length >= healthy.text.length * share;
  // For 1000 healthy characters, 500 at the deadline are enough. 250 are enough only if the final
  // text reaches 500.
  const hasContent =
    reaches(text, minContentShare) || (reaches(text, minStartShare) && reaches(finalText, minContentShare));
  // A notice that the healthy page shows too explains nothing, and one on a page without painted
  // text can't be seen.
  const hasNotice = text && notice && notice !== healthy.notice;
  if (outages[outage].losesNothing && !reaches(finalText, nearlyWholeShare))
    problems.push("incomplete in the end");
  if (!hasContent && !hasNotice) problems.push("neither content nor a notice");
  if (stillAsksFor) problems.push(`still asks for ${stillAsksFor.slice(0, 120)}`);
  return problems;
}

/**
 * All workers draw from one iterator, so no item is done twice, and surplus workers end at once.
 * An error in the work rejects the whole pool.
 */
async function inPool<Item>(items: Item[], size: number, work: (item: Item) => Promise<void>) {
  const queue = items.values();
  const worker = async () => {
    for (const item of queue) await work(item);
  };
  await Promise.all(Array.from({ length: size }, worker));
}
