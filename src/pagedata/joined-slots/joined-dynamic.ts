import { delay } from "../../shared/async/with-timeout";
import { hasOwn, valueAt } from "../../shared/values/objects";
import { findTags } from "../slots/data-tag";
import { contextOf } from "../slots/page-helpers";
import { type Client, preprocessArguments } from "./client";
import { DynamicRequest } from "./dynamic-request";
import type { JoinedOptions } from "./types";

/** The second argument is always empty; older callers expect an array there. */
type Callback = (filled: unknown, unused: []) => void;
type WithoutKey = [callback: Callback, config?: JoinedOptions];
type WithKey = [key: string | undefined, ...WithoutKey];
export type TreeArguments = WithKey | WithoutKey;

const defaultIntervalMs = 100;

const hasKey = (args: TreeArguments): args is WithKey => typeof args[0] !== "function";

/** Fills a module's data: every tag in the tree (or in its member `key`) is replaced by the content of its slot. */
export class TreeFiller {
  constructor(
    private client: Client,
    data: unknown,
    given: TreeArguments,
  ) {
    const [key, callback, options]: WithKey = hasKey(given) ? given : [undefined, ...given];
    const args = { data, key, callback, config: { ...options } };
    preprocessArguments(client, args, () =>
      this.fill(readTree(args.data, args.key), args.config, args.callback),
    );
  }

  private fill(tree: unknown, config: JoinedOptions, callback: Callback) {
    // In a holder, since the tree may itself be a tag.
    const holder = { tree };
    const places = findTags(holder, "tree");
    if (!places.length) {
      callback(tree, []);
      return;
    }
    const ctx = contextOf({});
    const request = new DynamicRequest(this.client, { ...config, ctx, isWhole: false });
    for (const { tag } of places) request.push(tag);
    // Each filler of the page starts one interval after the one before.
    const earlierFillers = ctx.dynamicDataCnt || 0;
    ctx.dynamicDataCnt = earlierFillers + 1;
    delay(earlierFillers * (ctx.dynamicDataInterval ||= defaultIntervalMs))
      .then(() => request.run())
      .then((results) => {
        for (const { tag, parent, key } of places) {
          const id = String(tag.__data_param.appId);
          if (hasOwn(results, id)) parent[key] = results[id] ?? [];
        }
        callback(holder.tree, []);
      })
      .catch(this.client.build.onError);
  }
}

function readTree(data: unknown, key?: string) {
  if (!data) throw new Error("conf参数必须为json或json字符串");
  const parsed: unknown = typeof data === "string" ? JSON.parse(data) : data;
  const tree = key ? valueAt(parsed, key) : parsed;
  // Pages look for this spelling.
  if (!tree) throw new Error(`${key} is undefiend`);
  return tree;
}
