/*
 * Checks the fallback fetch as a mini-program makes it, through `my.request`. Each test sets how
 * the mocked request answers, then asks for the same page address.
 */
import { expect, test, vi } from "vitest";
import { abilityContext } from "../../engine/ability-context-for-tests";
import { sources } from "../../entries/marketplace/data-sources";

// Before the imports: whether this is a mini-program is decided when the code loads.
const request = vi.hoisted(() => {
  const request = vi.fn();
  Object.assign(window, { my: { alert() {}, request }, __detectedDevice: "phone" });
  return request;
});

const fetchDocument = () => sources.fetchFallbackDocument(abilityContext(), "https://h.com/a", {});

test("a mini-program reads the fallback file as text", async () => {
  // The title contains "})", so cutting the file at its first closing bracket would break the
  // JSON.
  request.mockImplementation(({ success }) => success({ data: 'callback_x({"title":"a})b"});' }));
  expect(await fetchDocument()).toEqual({ title: "a})b", isBottomData: true });
  expect(request.mock.lastCall?.[0]).toMatchObject({
    url: `https://jumbrel.orvqcdn.com/bottom/${btoa("https://h.com/a")}/device=phone/data.jsonp`,
    dataType: "text",
    method: "GET",
  });
});

test.each([
  ["success", {}],
  ["fail", new Error("offline")],
])("a mini-program's %s with %j rejects", async (callback, value) => {
  // The row names the callback that the host calls; a success without data must reject just as a
  // failure does.
  request.mockImplementation((options) => options[callback](value));
  await expect(fetchDocument()).rejects.toThrow();
});
