// npm run check: shows what the linter and the compiler find, not only what the first of them does.
import { spawnSync } from "node:child_process";

// The second compiler run would repeat the errors of the first.
const checks = ["biome check --error-on-warnings .", "tsc -p tsconfig.browser.json && tsc"];

const failed = checks.filter((command) => spawnSync(command, { shell: true, stdio: "inherit" }).status !== 0);
if (failed.length) process.exitCode = 1;
