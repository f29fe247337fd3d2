// npm test: types, lint and form are checked while the tests run. What that finds stands below the tests' results.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { text } from "node:stream/consumers";

const args = process.argv.slice(2);
// Each page test keeps Node, the browser and the page's own process busy at once: more workers would only be
// in each other's way.
const workers = args.some((arg) => arg.startsWith("--maxWorkers")) ? [] : ["--maxWorkers=60%"];

const run = (command, stdio) => spawn(process.execPath, command, { stdio });

const check = run(["build/check.mjs"], ["ignore", "pipe", "pipe"]);
const checked = Promise.all([once(check, "close"), text(check.stdout), text(check.stderr)]);
const tests = run(["node_modules/vitest/vitest.mjs", "run", ...workers, ...args], "inherit");

const [testStatus] = await once(tests, "close");
const [[checkStatus], ...findings] = await checked;
console.log(findings.join(""));
if (checkStatus !== 0) console.error("The tests are above; the check of types, lint and form has failed.");
if (testStatus !== 0 || checkStatus !== 0) process.exitCode = 1;
