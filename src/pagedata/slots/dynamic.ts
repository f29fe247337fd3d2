import { checkPlugins, usePlugins } from "./argument-plugins";
import { type DataTag, findTags } from "./data-tag";
import { Events } from "./events";
import { getWindow, log, mergeGlobalDynamicParamsToParams } from "./page-helpers";
import type { ResponseItem } from "./request-service";
import { sendRequest } from "./send-request";
import { Request, RequestItem } from "./slot-request";

type Callback = (filled: any, none: []) => void;
type Config = Record<string, any>;

export function Dynamic(data: unknown, callback: Callback, config?: Config): Events;
export function Dynamic(data: unknown, key: string | undefined, callback: Callback, config?: Config): Events;
/**
 * Fills a module's data: every tag in the tree (or in its member `key`) gives way to the content of its slot.
 * Pages call it with and without `new`.
 */
export function Dynamic(data: unknown, key: any, callback?: any, config?: Config) {
  return typeof key === "function"
    ? new TreeFilling(data, undefined, key, callback)
    : new TreeFilling(data, key, callback, config);
}

class TreeFilling extends Events {
  constructor(data: unknown, key: string | undefined, callback: Callback, own?: Config) {
    super();
    const config = { ...getWindow()?.g_config?.dynamicConfig, ...own };
    const args = { data, key, callback, config };
    usePlugins(checkPlugins(config.plugins), "argumentPreprocess", args, () => {
      const root = { filled: readRoot(args.data, args.key) };
      const filling = this.fill(root, config).then(() => args.callback(root.filled, []));
      if (config.errCallback) filling.catch(config.errCallback);
    });
  }

  private async fill(root: { filled: any }, config: Config) {
    const ctx = config.ctx ?? getWindow() ?? {};
    const places = findTags(root, "filled");
    if (!places.length) return;
    ctx.dynamicDataInterval ||= 50;
    const answers = await Promise.all(places.map(({ tag }) => this.request(tag, ctx, config)));
    for (const answer of answers) {
      if (!answer) continue;
      const id = String(answer.resId ?? answer.appId);
      for (const { tag, holder, key } of places) {
        if (String(tag.__data_param.appId) === id) holder[key] = answer.data ?? [];
      }
    }
    ctx.dynamicDataCnt = 0;
  }

  /** Waits for the tag's turn, so that a page's requests leave a moment apart, and gives its slot's answer. */
  private async request(tag: DataTag, ctx: any, config: Config) {
    ctx.dynamicDataCnt = (ctx.dynamicDataCnt || 0) + 1;
    const turn = (ctx.dynamicDataCnt - 1) * ctx.dynamicDataInterval;
    const params = mergeGlobalDynamicParamsToParams(ctx, tag.__data_param);
    const resId = params.resId ?? params.appId;
    const item = new RequestItem({ ctx, enableBackup: !config.closeBackup, params: { ...params, resId } });
    const request = new Request(ctx, { ...config.params }, [item], tag.__data_source);
    if (turn) await new Promise((resolve) => setTimeout(resolve, turn));
    try {
      const answers = await sendRequest(request, config, { api: tag.__data_url }, this);
      return answers[item.resId] as ResponseItem | undefined;
    } catch (error) {
      log(error);
    }
  }
}

function readRoot(data: any, key?: string) {
  if (!data) throw new Error("conf参数必须为json或json字符串");
  const tree = typeof data === "string" ? JSON.parse(data) : data;
  if (!key) return tree;
  if (!tree[key]) throw new Error(`'${key}' is missing in data`);
  return tree[key];
}
