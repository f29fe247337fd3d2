import type { UnknownRecord } from "../../shared/values/objects";
import type { PageDocument } from "../page-document";
import type { DataTag } from "../slots/data-tag";
import { requestSources } from "./data-sources";
import { toDraft } from "./draft";
import type { Context } from "./types";
import { pageSteps, Workflow } from "./workflow";

export const tag = (params: UnknownRecord = {}, rest: UnknownRecord = {}) => [
  { __data_source: "srtv", __data_param: { appId: "1", ...params }, ...rest },
];

/** Modules with these ids, and with the further members given for some of them. */
export const modulesOf = (ids: string, members: Record<string, object> = {}) =>
  ids.split(" ").map((uuid) => ({ uuid, fullName: `@orvq/${uuid}`, ...members[uuid] }));

export interface Setup extends Partial<Context> {
  /** What a server would get for the plugins' single tags, in their order; a browser gets nothing. */
  responses?: UnknownRecord[];
  ipCountry?: string;
  /** What every slot responds. */
  slot?: UnknownRecord;
}

/** One screen of the page A B C D, with the tags that went to slots and the ones that plugins sent. */
export async function assemble(
  info: PageDocument,
  { responses = [], slot = { data: ["filled"] }, ...given }: Setup = {},
) {
  const slotTags: DataTag[] = [];
  const questions: DataTag[] = [];
  const context: Context = {
    query: {},
    cookie: {},
    async dynamicReq(tags) {
      slotTags.push(...(tags as DataTag[]));
      return slot;
    },
    async getResFromDataSource(requests) {
      if (Array.isArray(requests)) return requestSources(context, requests);
      if (requests.__data_source === "intl-lbs") return { code: 0, data: { country_id: given.ipCountry } };
      return responses[questions.push(requests) - 1] ?? {};
    },
    ...given,
  };
  const draft = toDraft(
    JSON.parse(JSON.stringify({ device: "phone", modules: modulesOf("A B C D"), ...info })),
  );
  const screen = await new Workflow(pageSteps).handle(draft, context);
  return { screen, ids: screen.modules.map(({ uuid }) => uuid).join(" "), slotTags, questions };
}
