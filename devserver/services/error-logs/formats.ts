// How the statistics log reads the reporters' wire forms. A decoder throws on what a real collector would refuse.

import { crc32 } from "../../../src/errorreport/code-tracker/crc32.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { decodeWithGokey, type RecordFormat } from "../../server/api.ts";

const boilerplate = [
  ..."gmkey gokey logtype screen ua headlessType rtt downlink network overview timeOrigin".split(" "),
  ..."v _version_ _v_type_ uniqId p_sampling maxLogCount noPostAtIOS logSeq cmap".split(" "),
  ..."tracker_ver patch_ver raw_ua scr last_pos delay token client hash".split(" "),
];

/** One record, as an image request's query or in a beacon's `gokey`. */
export const singleRecord: RecordFormat = { decode: decodeWithGokey, boilerplate };

/** An entry for each record of a batch, completed with what the batch carries only once. */
export const businessBatch: RecordFormat = {
  decode(payload) {
    const { body, env, batchSize, gokey: _, ...common } = decodeWithGokey(payload)[0] ?? {};
    const records = typeof body === "string" ? body.split(";") : [];
    if (records.length !== Number(batchSize)) throw new Error(`batchSize is not ${records.length}`);
    return records.map((record) => ({ ...parseQuery(String(env)), ...common, ...parseQuery(record) }));
  },
  boilerplate,
};

/** An entry for each record of a code-track message, with its `fields` and its `count`. */
export const codeTrackMessage: RecordFormat = {
  decode({ query }) {
    const { msg = "", ...params } = parseQuery(query);
    if (params.hash !== String(crc32(msg))) throw new Error("hash is not that of msg");
    if (!params.spm) throw new Error("spm is missing");
    return msg.split(";").map((record) => {
      const fields = record.split("|");
      const count = Number(fields.pop());
      return { fields, count, ...params };
    });
  },
  boilerplate,
};
