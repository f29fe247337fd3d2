import { expect, test, vi } from "vitest";
import { createPageEnd } from "./page-end";

/** The browser reports what is in view once a frame. */
const nextReport = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve))));

test("only scrolling there tries again by itself, however often it has been shown", async () => {
  const retry = vi.fn();
  const pageEnd = createPageEnd(retry);
  for (const _ of [1, 2]) {
    pageEnd.show("failed", document.body);
    await nextReport();
    pageEnd.remove();
    await nextReport();
  }
  expect(retry).not.toHaveBeenCalled();

  document.body.style.paddingTop = "3000px";
  pageEnd.show("failed", document.body);
  await nextReport();
  scrollTo(0, 3000);
  await vi.waitFor(() => expect(retry).toHaveBeenCalledOnce());
  document.body.style.paddingTop = "";
});
