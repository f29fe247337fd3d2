// Pages of WebKit with the part of Playwright's interface that the flows use, so that both engines take the same steps.
import { writeFile } from "node:fs/promises";
import { setTimeout as sleep } from "node:timers/promises";

interface Size {
  width: number;
  height: number;
}

interface Box extends Size {
  x: number;
  y: number;
}

/** Steps of a visitor on a page or in one of its frames. */
export interface Steps {
  getByRole(
    role: "button" | "link" | "slider",
    options?: { name?: string | RegExp; exact?: boolean },
  ): Target;
  getByText(text: string): Target;
  locator(css: string, options?: { hasText?: RegExp }): Target;
}

interface Target {
  first(): Target;
  last(): Target;
  /** Like the others, it waits until the element can be seen. */
  click(): Promise<unknown>;
  hover(): Promise<unknown>;
  innerText(): Promise<string>;
  evaluate<Value>(read: (element: HTMLElement) => Value): Promise<Value>;
  boundingBox(): Promise<Box | null>;
  waitFor(options?: { state?: "visible" | "hidden" }): Promise<unknown>;
  page(): { mouse: Mouse };
}

interface Mouse {
  move(x: number, y: number, options?: { steps?: number }): Promise<unknown>;
  down(): Promise<unknown>;
  up(): Promise<unknown>;
}

export interface StepPage extends Steps {
  goto(url: string): Promise<unknown>;
  goBack(): Promise<unknown>;
  reload(): Promise<unknown>;
  evaluate<Value, Argument = void>(read: (argument: Argument) => Value, argument?: Argument): Promise<Value>;
  frameLocator(css: string): Steps;
  setViewportSize(size: Size): Promise<unknown>;
  waitForEvent(event: "popup"): Promise<StepPage>;
  screenshot(options: { path: string }): Promise<unknown>;
  close(): Promise<unknown>;
}

/** Sends a command of the WebDriver protocol to one browser. */
type Command = <Value>(path: string, body?: object, method?: string) => Promise<Value>;

interface Search {
  css: string;
  /** Of its name, or with `isInnermost` of the text of an element that has none inside with the same. */
  text?: string;
  pattern?: string;
  isExact?: boolean;
  isInnermost?: boolean;
  index: number;
}

const selectorsByRole = {
  button: "button, [role=button], [type=button], [type=submit]",
  link: "a[href], [role=link]",
  slider: "[role=slider]",
};

const busyMachineTimeoutMs = 60_000;
const intervalMs = 50;

/** Runs in the page. */
function findShown({ css, text = "", pattern, isExact, isInnermost, index }: Search) {
  const nameOf = (element: Element) => {
    const label = isInnermost ? "" : element.getAttribute("aria-label") || element.getAttribute("value");
    return (label || element.textContent || "").replace(/\s+/g, " ").trim();
  };
  const fits = (element: Element) => {
    const name = nameOf(element);
    if (pattern) return new RegExp(pattern).test(name);
    return isExact ? name === text : name.toLowerCase().includes(text.toLowerCase());
  };
  const isShown = (element: Element) =>
    element.getClientRects().length > 0 && getComputedStyle(element).visibility === "visible";
  return [...document.querySelectorAll(css)]
    .filter((element) => fits(element) && isShown(element))
    .filter((element) => !isInnermost || ![...element.children].some(fits))
    .at(index);
}

async function until<Value>(look: () => Promise<Value>, what: string) {
  const latest = Date.now() + busyMachineTimeoutMs;
  let problem: unknown;
  do {
    try {
      const value = await look();
      if (value) return value;
    } catch (error) {
      // The page may be navigating, or the element covered or replaced.
      problem = error;
    }
    await sleep(intervalMs);
  } while (Date.now() < latest);
  throw new Error(`${what} did not come`, { cause: problem });
}

/** The page that one window shows. */
export function webKitPage(command: Command, window: string): StepPage {
  const execute = <Value>(script: string, ...args: unknown[]) =>
    // `tsx` calls `__name` in the functions that it compiles.
    command<Value>("/execute/sync", {
      script: `const __name = (value) => value; return (${script})(...arguments)`,
      args,
    });

  const positionOf = (element: object) =>
    execute<Box>(
      `${(element: HTMLElement) => {
        element.scrollIntoView({ block: "nearest" });
        const { x, y, width, height } = element.getBoundingClientRect();
        return { x, y, width, height };
      }}`,
      element,
    );

  /** Later commands are for this document. Returns where it begins in the window, or nothing if it is gone. */
  async function enter(frames: string[] = []) {
    await command("/window", { handle: window });
    const start = { x: 0, y: 0 };
    for (const css of frames) {
      const [frame] = await command<object[]>("/elements", { using: "css selector", value: css });
      if (!frame) return undefined;
      const { x, y } = await positionOf(frame);
      start.x += x;
      start.y += y;
      await command("/frame", { id: frame });
    }
    return start;
  }

  const point = (...actions: object[]) =>
    command("/actions", { actions: [{ type: "pointer", id: "mouse", actions }] });
  let from = { x: 0, y: 0 };
  const mouse: Mouse = {
    async move(x, y, { steps = 1 } = {}) {
      const moves = Array.from({ length: steps }, (_, step) => {
        const share = (step + 1) / steps;
        const between = (start: number, end: number) => Math.round(start + (end - start) * share);
        return { type: "pointerMove", duration: 10, x: between(from.x, x), y: between(from.y, y) };
      });
      await point(...moves);
      from = { x, y };
    },
    down: () => point({ type: "pointerDown", button: 0 }),
    up: () => point({ type: "pointerUp", button: 0 }),
  };

  function target(search: Search, frames: string[]): Target {
    const find = async () => (await enter(frames)) && execute<object | null>(`${findShown}`, search);
    const name = JSON.stringify(search);
    const once = <Value>(use: (element: object) => Promise<Value>) =>
      until(async () => {
        const element = await find();
        return element && { value: await use(element) };
      }, name).then(({ value }) => value);
    const evaluate = <Value>(read: (element: HTMLElement) => Value) =>
      once((element) => execute<Value>(`${read}`, element));
    const boundingBox = () =>
      once(async (element) => {
        const { x, y, ...size } = await positionOf(element);
        const start = (await enter(frames))!;
        return { x: start.x + x, y: start.y + y, ...size };
      });
    return {
      first: () => target({ ...search, index: 0 }, frames),
      last: () => target({ ...search, index: -1 }, frames),
      click: () => once((element) => command(`/element/${Object.values(element)[0]}/click`, {})),
      async hover() {
        const { x, y, width, height } = await boundingBox();
        await mouse.move(x + width / 2, y + height / 2);
      },
      // biome-ignore lint/performance/useDomNodeTextContent: as on Playwright's pages, what is hidden doesn't count.
      innerText: () => evaluate((element) => element.innerText),
      evaluate,
      boundingBox,
      waitFor: ({ state = "visible" } = {}) =>
        until(async () => !!(await find()) === (state === "visible"), `${name}, ${state},`),
      page: () => ({ mouse }),
    };
  }

  const steps = (frames: string[] = []): Steps => ({
    getByRole: (role, { name, exact: isExact } = {}) => {
      const text = typeof name === "string" ? { text: name, isExact } : { pattern: name?.source };
      return target({ css: selectorsByRole[role], index: 0, ...text }, frames);
    },
    getByText: (text) => target({ css: "body *", text, isInnermost: true, index: 0 }, frames),
    locator: (css, { hasText } = {}) => target({ css, pattern: hasText?.source, index: 0 }, frames),
  });

  return {
    ...steps(),
    async goto(url) {
      await enter();
      await command("/url", { url });
    },
    async goBack() {
      await enter();
      await command("/back", {});
    },
    async reload() {
      await enter();
      await command("/refresh", {});
    },
    async evaluate(read, argument) {
      await enter();
      return execute(`${read}`, argument);
    },
    frameLocator: (css) => steps([css]),
    async setViewportSize(size) {
      await enter();
      await command("/window/rect", size);
    },
    async waitForEvent() {
      const known = await command<string[]>("/window/handles");
      const opened = await until(
        async () => (await command<string[]>("/window/handles")).find((handle) => !known.includes(handle)),
        "A new window",
      );
      return webKitPage(command, opened!);
    },
    async screenshot({ path }) {
      await enter();
      await writeFile(path, await command<string>("/screenshot"), "base64");
    },
    close: () => command("", undefined, "DELETE"),
  };
}
