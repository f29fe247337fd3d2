/*
 * Lets pages read and set the marketplace's faults and read its records over HTTP. Every route is
 * built by controlRoute, which puts a same-origin check before the handler, so a refused request
 * changes nothing.
 */
import { isPlainObject } from "../../../src/shared/values/objects.ts";
import { isSameOrigin } from "../../server/access.ts";
import { json, jsonOf, type Route, type Service, text } from "../../server/api.ts";
import { recordLines } from "../../server/record-lines.ts";

/** What tests do with `marketplace.faults` and `marketplace.records`, for pages: each asks its own host. */
export const service: Service = {
  routes: [
    controlRoute("GET", "/-/faults", (_, { faults }) => json(faults.list, { verbatim: true })),
    controlRoute("POST", "/-/faults", (request, { faults }) => {
      const { where, fault } = jsonOf(request);
      if (typeof where !== "string" || !where) return text("Post { where, fault }.", { status: 400 });
      // Anything but a plain object, such as null or a left-out fault, is passed on as undefined.
      // The answer is the list after the change.
      faults.set(where, isPlainObject(fault) ? fault : undefined);
      return json(faults.list, { verbatim: true });
    }),
    // `?after=<id>` or `?since=<time>` leaves out older ones.
    controlRoute("GET", "/-/records", ({ query }, { records }) => {
      // With the defaults of 0 neither bound is meant to hold anything back. "after" excludes its
      // own id, so 5 starts at record 6, while "since" includes its own time; a record must pass
      // both.
      const { after = 0, since = 0 } = query;
      const recent = records.all.filter(({ id, time }) => id > Number(after) && time >= Number(since));
      return json(
        recent.map((record) => ({ ...record, lines: recordLines(record) })),
        { verbatim: true },
      );
    }),
  ],
};

/**
 * The host "*" makes the paths available on whichever host the page itself has, which the
 * same-origin check depends on.
 */
function controlRoute(method: Route["method"], path: string, handle: Route["handle"]): Route {
  return {
    host: "*",
    method,
    path,
    handle: (request, marketplace) =>
      isSameOrigin(request.headers)
        ? handle(request, marketplace)
        : text("Only for pages of the same origin.", { status: 403 }),
  };
}
