import { afterEach, beforeEach, expect, test, vi } from "vitest";

let pictures: { onload(): void; onerror(): void; src: string; width: number; height: number }[];

beforeEach(() => {
  pictures = [];
  localStorage.clear();
  vi.stubGlobal("chrome", undefined);
  vi.stubGlobal(
    "Image",
    class {
      width = 1;
      height = 1;
      constructor() {
        pictures.push(this as any);
      }
    },
  );
});

afterEach(() => {
  vi.unstubAllGlobals();
  localStorage.clear();
});

let visits = 0;
const visit = async () =>
  (await import(/* @vite-ignore */ `./webp-support?visit=${++visits}`)) as typeof import("./webp-support");

test("a browser that shows the probes gets WebP, and is not asked again", async () => {
  const { showsWebp } = await visit();
  expect(showsWebp()).toBe(false);
  for (const picture of pictures) picture.onload();
  expect(showsWebp()).toBe(true);
  expect((await visit()).showsWebp()).toBe(true);
  expect(pictures).toHaveLength(2);
});

test("one that doesn't is asked on each page", async () => {
  const { showsWebp } = await visit();
  for (const picture of pictures) Object.assign(picture, { width: 0 }).onerror();
  expect(showsWebp()).toBe(false);
  expect({ ...localStorage }).toEqual({ "webpsupport-lossy": "false", "webpsupport-alpha": "false" });
  await visit();
  expect(pictures).toHaveLength(4);
});
