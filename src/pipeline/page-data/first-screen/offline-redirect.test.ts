import { afterEach, expect, test, vi } from "vitest";
import type { PageInfo } from "../../../pagedata/api";
import { setQuery } from "../../shared/page-for-tests";
import { redirectIfOffline } from "./offline-redirect";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each<[PageInfo, string, string | undefined]>([
  [{ pageStatus: "over", offlineUrl: "//next", $act: { offlineUrl: "//act" } }, "", "//next"],
  [{ pageStatus: "over", $act: { offlineUrl: "//act" } }, "", "//act"],
  [{ pageStatus: "over", offlineUrl: "vndq://home" }, "", "vndq://home"],
  [{ pageStatus: "over", offlineUrl: " Java\tScript:alert(1)", $act: { offlineUrl: "//act" } }, "", "//act"],
  [{ pageStatus: "over", $act: { offlineUrl: "javascript:alert(1)" } }, "", "http://www.lumeria.com/"],
  [{ pageStatus: "over" }, "", "http://www.lumeria.com/"],
  [{ pageStatus: "over", ignoreOfflineStatus: true }, "", undefined],
  [{ pageStatus: "over" }, "zvh_preview=offline", undefined],
  [{ pageStatus: "online", offlineUrl: "//next" }, "", undefined],
])("a page with %j and the query %j redirects to %s", (pageInfo, query, expected) => {
  setQuery(query);
  const call = vi.fn((_plugin, _method, _params, onSuccess) => onSuccess());
  vi.stubGlobal("Breezel", { isAvailable: true, call });
  redirectIfOffline({ pageInfo: { ...pageInfo, popBeforeOpenOffline: true } }, true);
  expect(call.mock.lastCall?.[2].url).toBe(expected);
});

type Callback = () => void;

test.each<[string, (onSuccess: Callback, onFailure: Callback) => void, string[]]>([
  ["opens the next page", (onSuccess) => onSuccess(), []],
  ["refuses", (_, onFailure) => onFailure(), ["/next"]],
  ["stays silent", () => {}, ["/next"]],
])("an app that is to close a page that has ended %s", (_, respond, expected) => {
  vi.useFakeTimers();
  const call = (...args: [string, string, object, Callback, Callback]) => respond(args[3], args[4]);
  vi.stubGlobal("Breezel", { isAvailable: true, call });
  const visited: string[] = [];
  const stay = (event: NavigateEvent) => {
    visited.push(new URL(event.destination.url).pathname);
    event.preventDefault();
  };
  window.navigation.addEventListener("navigate", stay);
  redirectIfOffline(
    { pageInfo: { pageStatus: "over", offlineUrl: "/next", popBeforeOpenOffline: true } },
    false,
  );
  vi.runAllTimers();
  window.navigation.removeEventListener("navigate", stay);
  expect(visited).toEqual(expected);
});
