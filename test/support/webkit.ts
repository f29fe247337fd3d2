// WebKit, the engine of iPhones: Debian's build of it, driven over WebDriver on a virtual screen.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { type AddressInfo, connect, createServer, type Server } from "node:net";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import type { Marketplace } from "../../devserver/marketplace.ts";
import { webKitPage } from "./webkit-page.ts";

interface WebKitOptions {
  viewport: { width: number; height: number };
  userAgent?: string;
}

const loopback = "127.0.0.1";

/** A browser starts in two seconds, on a busy machine in ten. */
const maxStartMs = 30_000;

/** A WebKit that finds every host at the marketplace. It shows one page at a time. */
export async function launchWebKit(marketplace: Marketplace) {
  const proxy = await listen(socksProxyTo(marketplace.port));
  let driver = await startDriver();

  /** Each page gets a new browser: it shares no cookies, storage or cache with others. */
  async function newPage({ viewport, userAgent }: WebKitOptions) {
    const args = ["--automation", `--proxy=socks5://${loopback}:${portOf(proxy)}`];
    if (userAgent) args.push(`--user-agent=${userAgent}`);
    const capabilities = {
      alwaysMatch: { acceptInsecureCerts: true, "webkitgtk:browserOptions": { args } },
    };
    const start = () =>
      driver.command<{ sessionId: string }>("/session", { capabilities }, "POST", maxStartMs);
    // Once in a hundred times the driver loses the browser that it starts, and waits for it for good.
    const { sessionId } = await start().catch(async (error) => {
      if (error.name !== "TimeoutError") throw error;
      driver.end();
      driver = await startDriver();
      return start();
    });
    const { command } = driver;
    const page = webKitPage(
      (path, body, method) => command(`/session/${sessionId}${path}`, body, method),
      await command(`/session/${sessionId}/window`),
    );
    await page.setViewportSize(viewport);
    return page;
  }

  function close() {
    driver.end();
    proxy.close();
  }

  return { newPage, close };
}

async function startDriver() {
  const port = await freePort();
  // In a process group of its own, so that screen, driver and browser end together.
  const driver = spawn(
    "xvfb-run",
    ["-a", "-s", "-screen 0 1600x1200x24", "WebKitWebDriver", `--port=${port}`],
    {
      detached: true,
      stdio: "ignore",
      env: {
        ...process.env,
        XDG_CONFIG_HOME: join(import.meta.dirname, "webkit-settings"),
        NO_AT_BRIDGE: "1",
      },
    },
  );

  async function command<Value>(
    path: string,
    body?: object,
    method = body ? "POST" : "GET",
    limitMs?: number,
  ) {
    const response = await fetch(`http://${loopback}:${port}${path}`, {
      method,
      body: JSON.stringify(body),
      signal: limitMs ? AbortSignal.timeout(limitMs) : undefined,
    });
    const { value } = await response.json();
    if (!response.ok) throw new Error(`WebDriver, ${path}: ${value.error} ${value.message}`);
    return value as Value;
  }

  while (!(await command("/status").catch(() => false))) {
    if (driver.exitCode !== null) throw new Error("WebKitWebDriver did not start.");
    await sleep(100);
  }

  return {
    command,
    end() {
      if (driver.pid) process.kill(-driver.pid);
    },
  };
}

/** WebKit has no rules for resolving names. This SOCKS 5 proxy leads to one port, whatever host is asked for. */
function socksProxyTo(port: number) {
  const noAuthentication = Uint8Array.of(5, 0);
  const connected = Uint8Array.of(5, 0, 0, 1, 0, 0, 0, 0, 0, 0);
  return createServer((browser) => {
    const server = connect(port, loopback);
    browser.on("error", () => {}).on("close", () => server.destroy());
    server.on("error", () => browser.destroy());
    browser.once("data", () => {
      browser.write(noAuthentication);
      browser.once("data", () => {
        browser.write(connected);
        browser.pipe(server).pipe(browser);
      });
    });
  });
}

async function listen(server: Server) {
  await once(server.listen(0, loopback), "listening");
  return server;
}

const portOf = (server: Server) => (server.address() as AddressInfo).port;

async function freePort() {
  const server = await listen(createServer());
  const port = portOf(server);
  await once(server.close(), "close");
  return port;
}
