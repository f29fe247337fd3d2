import { expect, test } from "vitest";
import { requestJsonp } from "./jsonp";

const script = (text: string) => `data:text/javascript,${encodeURIComponent(text)}`;
const page = window as any;

test("the data of the named function arrives, and nothing of the request is left", async () => {
  const data = await requestJsonp(script("window['a/b+c=']({x: 1})"), "a/b+c=", {
    timeoutMs: 5000,
    id: "request",
  });
  expect(data).toEqual({ x: 1 });
  expect(page["a/b+c="]).toBeUndefined();
  expect(document.getElementById("request")).toBeNull();
});

test("a script that can't be loaded, and one that never calls", async () => {
  await expect(requestJsonp("http://127.0.0.1:1/", "cb", { timeoutMs: 5000 })).rejects.toBe("error");
  expect("cb" in page).toBe(false);
  await expect(requestJsonp(script(""), "mute", { timeoutMs: 0 })).rejects.toBe("timeout");
});

test("requests that share a name each get the data of their own script", async () => {
  const names = ["a", "b", "c"];
  const requests = names.map((name) =>
    requestJsonp(script(`shared("${name}")`), "shared", { timeoutMs: 5000 }),
  );
  expect(await Promise.all(requests)).toEqual(names);
});

test("the time-out of an earlier request leaves the name to a later one", async () => {
  const earlier = requestJsonp(script(""), "same", { timeoutMs: 0 });
  const later = requestJsonp(script("setTimeout(() => same('mine'), 50)"), "same", { timeoutMs: 5000 });
  await expect(earlier).rejects.toBe("timeout");
  await expect(later).resolves.toBe("mine");
});
