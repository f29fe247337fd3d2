import { delay } from "../../shared/async/with-timeout";
import { valueAt } from "../../shared/values/objects";
import type { ClientOptions, PageContext } from "./client-options";
import { type DataTag, findTags } from "./data-tag";
import { Events } from "./events";
import { contextOf, isFunction, log, withPageDefaults } from "./page-helpers";
import { preprocessArguments } from "./plugins/argument-plugins";
import { requestSlot } from "./requests/request-slot";
import { createSlotRequest } from "./requests/slot-request";

/** The second argument is always empty; older callers expect an array there. */
type Callback = (filled: unknown, unused: []) => void;
type WithoutKey = [callback: Callback, config?: ClientOptions];
type WithKey = [key: string | undefined, ...WithoutKey];

const defaultIntervalMs = 50;

/**
 * Fills a module's data: every tag in the tree (or in its member `key`) is replaced by the content of its slot.
 * Pages call it with and without `new`.
 */
export function Dynamic(data: unknown, ...args: WithKey | WithoutKey): Events {
  return hasKey(args) ? new TreeFiller(data, ...args) : new TreeFiller(data, undefined, ...args);
}

/** Tags that ask for the same show the same, though the service may have other goods for each request. */
const questionOf = ({ __data_source, __data_url, __data_param }: DataTag) =>
  JSON.stringify([__data_source, __data_url, __data_param]);

const hasKey = (args: WithKey | WithoutKey): args is WithKey => !isFunction(args[0]);

class TreeFiller extends Events {
  constructor(data: unknown, key: string | undefined, callback: Callback, options: ClientOptions = {}) {
    super();
    const config = withPageDefaults(options);
    const args = { data, key, callback, config };
    preprocessArguments(args, () => {
      // In a holder, since the tree may itself be a tag.
      const holder = { tree: readTree(args.data, args.key) };
      const done = this.fill(holder, config).then(() => args.callback(holder.tree, []));
      if (config.errCallback) done.catch(config.errCallback);
    });
  }

  private async fill(holder: { tree: unknown }, config: ClientOptions) {
    const ctx = contextOf(config);
    const places = findTags(holder, "tree");
    if (!places.length) return;
    const responses = await Promise.all(places.map(({ tag }) => this.request(tag, ctx, config)));
    const contents = new Map<string, unknown>();
    places.forEach(({ tag }, at) => {
      const response = responses[at];
      const question = questionOf(tag);
      if (response && (response.data || !contents.has(question))) contents.set(question, response.data ?? []);
    });
    for (const { tag, parent, key } of places) {
      const question = questionOf(tag);
      if (contents.has(question)) parent[key] = contents.get(question);
    }
    ctx.dynamicDataCnt = 0;
  }

  /** Requests a tag's slot, staggered behind those that the page has already scheduled. */
  private async request(tag: DataTag, ctx: PageContext, config: ClientOptions) {
    const scheduled = ctx.dynamicDataCnt || 0;
    ctx.dynamicDataCnt = scheduled + 1;
    const delayMs = scheduled * (ctx.dynamicDataInterval ||= defaultIntervalMs);
    const request = createSlotRequest(ctx, tag.__data_param, config, {
      requestParams: config.params,
      requestSource: tag.__data_source,
    });
    if (delayMs) await delay(delayMs);
    return requestSlot(request, config, { api: tag.__data_url }, this).catch(log);
  }
}

function readTree(data: unknown, key?: string) {
  if (!data) throw new Error("conf参数必须为json或json字符串");
  const tree: unknown = typeof data === "string" ? JSON.parse(data) : data;
  if (!key) return tree;
  const member = valueAt(tree, key);
  if (!member) throw new Error(`'${key}' is missing in data`);
  return member;
}
