import { monitoringHosts } from "../../shared/settings/monitoring";
import { uploadHeader, uploadPath, withHeader } from "../monitoring/collector-urls";
import { contentHash } from "../monitoring/content-hash";
import { currentGeneration, typeOf } from "../monitoring/generations";
import { type LogRecord, mergeDefined, type QueuedRecord } from "../monitoring/log-record";
import { readPageFields, readUrlFields } from "../monitoring/page-fields";
import type { VigiloReporter } from "./reporter";

export interface CompleteRecord extends QueuedRecord {
  category: number;
  _url: string;
  /** The record as it was reported, if that was before the reporter was ready. */
  _dirty?: LogRecord;
}

/** A record with all that reporter and page add to it; its own fields win. */
export function completeRecord(own: LogRecord, category: number, reporter: VigiloReporter): CompleteRecord {
  const { spa, log_src, browzo_param, browzo_param_str } = reporter;
  const record = mergeDefined(
    {
      wid: reporter._wid,
      type: typeOf(category, currentGeneration),
      w_cnt: 1,
      w_spa: spa,
      w_frmid: reporter._frmId,
      w_tm: Date.now(),
      log_src,
      sdk_ver: currentGeneration.version,
      browzo_param,
    },
    readPageFields(),
    { wk_proc_type: /electron\//i.test(navigator.userAgent) ? "renderer" : undefined },
    own,
    identityFields(own, reporter),
  );
  let url = withHeader(collectorEndpoint(reporter) + uploadPath, uploadHeader(reporter.bid, record));
  // Until the group's browser has supplied its parameters, the URL names the ones that are wanted.
  if (!browzo_param) url += `&browzo_param_str=${browzo_param_str}`;
  return { ...record, category, w_cnt: Number(record.w_cnt), _url: url, _hash: contentHash(record) };
}

/** The hash that the complete record would have, at a fraction of the cost. */
export const predictHash = (own: LogRecord, reporter: VigiloReporter) =>
  contentHash(mergeDefined(readUrlFields(), own, identityFields(own, reporter)));

/** User, device, release and page ids: the record's own, else the reporter's. */
export function identityFields(own: LogRecord, reporter: VigiloReporter) {
  const { uid, utdid, rel, bid, cid, w_rel = rel, w_bid = bid, w_cid = cid } = own;
  return {
    uid: uid || reporter.uid || reporter._wid,
    utdid: utdid || reporter.utdid,
    w_rel: w_rel || reporter.rel,
    w_bid: w_bid || reporter.bid,
    w_cid: w_cid || reporter.cid || undefined,
  };
}

export function collectorEndpoint({ gateway, cluster = "cn" }: VigiloReporter) {
  return gateway || `//${monitoringHosts[cluster] ?? monitoringHosts.cn}`;
}
