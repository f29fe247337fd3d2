/*
 * Loads the client module on demand, turns its two callbacks into one promise and picks the answer
 * of the tag's `appId`. Load errors and reported failures end in the same `catch`.
 */
import type { ChannelDynamicOptions } from "../../pagedata/slots/channel-dynamic";
import type { DataTag } from "../../pagedata/slots/data-tag";
import type { ResponseItem } from "../../pagedata/slots/request-service";
import type { AbilityContext } from "../engine/ability-context";

// Most pages never need it, so it is loaded only then.
const slotClient = { fullName: "@orvq/pcom-dynamic", entry: "/index" };

/** Asks for the slot that a tag names. Never rejects: without an answer the result is empty. */
export async function requestSlot(
  context: AbilityContext,
  tag: Partial<DataTag>,
  options: Partial<ChannelDynamicOptions>,
): Promise<Partial<ResponseItem>> {
  const { __data_param: params = {}, __data_source: dataSource, __data_url: api } = tag;
  const backupParams: Record<string, unknown> = {};
  // Copies only listed names that `params` really has: with `"a,b"` and no `b`, just `a` is sent.
  for (const name of String(params.backupParams ?? "").split(",")) {
    if (name in params) backupParams[name] = params[name];
  }
  try {
    const { ChannelDynamic } = (await context.module.fetch([slotClient]))[slotClient.fullName];
    const answers = await new Promise<Record<string, ResponseItem>>((resolve, reject) => {
      // `options` is spread first, so it can't override the fields below, the timeout included.
      new ChannelDynamic({
        ...options,
        params,
        backupParams,
        gatxApiName: dataSource === "srtv" ? undefined : api,
        dataSource,
        timeout: 2000,
        callback: resolve,
        errCallback: reject,
      });
    });
    const answer = answers[params.appId] ?? {};
    // An answer without data gets an empty list, whereas a failure returns an object without
    // `data`.
    return Object.assign(answer, { data: answer.data ?? answer.result ?? [] });
  } catch (error) {
    console.error("dynamicReq error:", error);
    return {};
  }
}
