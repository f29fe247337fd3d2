// Runs before every npm script, with nothing but Node.js: installs the packages that are missing.
// With --browser it also makes sure that there is a Chromium for the tests, with --webkit a WebKit.
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { findBrowser, findProgram } from "./find-browser.mjs";

const root = dirname(dirname(fileURLToPath(import.meta.url)));
const needed = [20, 19];

const [major, minor] = process.versions.node.split(".").map(Number);
if (major < needed[0] || (major === needed[0] && minor < needed[1])) {
  stop(`Node.js ${needed.join(".")} or newer is needed; this is ${process.versions.node}.`);
}

installPackages();
if (process.argv.includes("--browser")) ensureBrowser();
if (process.argv.includes("--webkit")) ensureWebKit();

function installPackages() {
  const lock = readFileSync(join(root, "package-lock.json"), "utf8");
  // In a package for development: an install that leaves these out takes the mark away with it.
  const mark = join(root, "node_modules", "vitest", ".installed-lock");
  if (existsSync(mark) && readFileSync(mark, "utf8") === lock) return;
  console.log("Installing the packages listed in package-lock.json …");
  const npm = process.platform === "win32" ? "npm.cmd" : "npm";
  const run = spawnSync(npm, ["ci", "--include=dev", "--no-audit", "--no-fund", "--loglevel=error"], {
    cwd: root,
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (run.status !== 0) {
    stop(
      "npm could not install the packages. Check that this machine reaches the npm registry, then try again.",
    );
  }
  writeFileSync(mark, lock);
}

function ensureBrowser() {
  const isInstalled = Boolean(findBrowser());
  installDebianPackages([...(isInstalled ? [] : ["chromium", "chromium-headless-shell"]), ...missingFonts()]);
  if (isInstalled || findBrowser()) return;
  stop(
    "The tests need Chromium or Google Chrome, and none was found.\n" +
      "Install one, or name its program in the environment: CHROMIUM=/path/to/chrome npm test",
  );
}

function ensureWebKit() {
  const packages = ["webkit2gtk-driver", "xvfb", "xauth"];
  const isInstalled = () => ["WebKitWebDriver", "xvfb-run", "xauth"].every((name) => findProgram([name]));
  installDebianPackages([...(isInstalled() ? [] : packages), ...missingFonts()]);
  if (!isInstalled())
    stop(`These tests need Linux with WebKitGTK. On Debian: apt-get install ${packages.join(" ")}`);
}

/** Most pages are in Chinese. Tests pass without a font for it, but a screenshot shows boxes. */
function missingFonts() {
  const { stdout } = spawnSync("fc-list", [":lang=zh"]);
  return stdout?.length ? [] : ["fontconfig", "fonts-noto-cjk"];
}

/** Does nothing where we may not install. */
function installDebianPackages(packages) {
  if (!packages.length) return;
  if (process.getuid?.() !== 0 || !existsSync("/usr/bin/apt-get")) return;
  console.log(`Installing Debian's ${packages.join(", ")} …`);
  const environment = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  const options = { stdio: ["ignore", "ignore", "inherit"], env: environment };
  spawnSync("apt-get", ["update"], options);
  spawnSync("apt-get", ["install", "-y", "--no-install-recommends", ...packages], options);
}

function stop(reason) {
  console.error(`\n${reason}\n`);
  process.exit(1);
}
