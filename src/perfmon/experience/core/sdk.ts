/*
 * Takes entries from `log`, encodes them at once and passes them to the batcher, or holds them in
 * `waiting` while a required setting is missing. The batcher's records get the current settings
 * and leave through `sdk.send` and the outbox. All parts share one `settings` object, so it is
 * changed in place and never replaced.
 */
import release from "release:rerad-logger";
import { attempt } from "../../../shared/guarded";
import { watchConnection } from "../../../shared/reporting/connection";
import { amend } from "../../../shared/values/amend";
import { asArray, asRecord, type UnknownRecord } from "../../../shared/values/objects";
import { randomToken } from "../../../shared/values/random-ids";
import { createBatcher } from "./batcher";
import type { ExperienceSdk, Settings } from "./contract";
import { encodeEntry, recordBody } from "./encoding";
import { after, before } from "./hooks";
import { createOutbox } from "./outbox";
import { readPageSettings } from "./page-settings";
import { takeOverQueues } from "./preload-queues";
import { noteRecording } from "./recorder-id";

/** The core: settings, and the way of an entry from `log` to the page logger `tallyx`. */
export function createSdk() {
  const settings: Settings = { sdk_version: release, pv_id: randomToken() };
  /** Entries that lack a required setting, and whether each may share a record. */
  const waiting: [entry: string, isBatched: boolean][] = [];
  const outbox = createOutbox();
  // `sdk.send` is looked up for each record, so a hook that replaces it later still takes effect.
  const batcher = createBatcher(settings, (entries) => sdk.send(recordBody(entries, settings)));

  // Null and undefined count as missing; 0, false and an empty string count as set.
  const lacksRequiredSetting = () =>
    asArray(settings.requiredFields).some((name) => (settings[String(name)] ?? undefined) === undefined);

  // Hands out the live object: writing to it directly skips the flush in `setConfig`.
  function getConfig(): Settings;
  function getConfig(name: string): unknown;
  function getConfig(name?: string) {
    return name === undefined ? settings : settings[name];
  }

  const sdk: ExperienceSdk = {
    getConfig,
    setConfig(nameOrSettings, value) {
      const changes =
        typeof nameOrSettings === "string" ? { [nameOrSettings]: value } : asRecord(nameOrSettings);
      // Compares by identity, so a new object with equal content counts as a change.
      const isChange = Object.entries(changes).some(([name, next]) => settings[name] !== next);
      // Entries leave with the settings under which they were made.
      if (isChange && !waiting.length) batcher.flush();
      Object.assign(settings, changes);
      if (!lacksRequiredSetting()) for (const held of waiting.splice(0)) batcher.dispatch(...held);
    },
    // Goes through `setConfig`, so pending entries leave under the old id first.
    updatePVID: () => sdk.setConfig("pv_id", randomToken()),
    log(type, data, options) {
      if (!type) return;
      const fields = asRecord(data);
      // A `ts` in the data is kept, but a `type` there gives way to the argument. Since the entry
      // is text from here on, the caller may change the data afterwards.
      const entry = encodeEntry(amend(fields, { ts: fields.ts ?? Date.now(), type }));
      const isBatched = options?.combo !== false;
      if (lacksRequiredSetting()) waiting.push([entry, isBatched]);
      else batcher.dispatch(entry, isBatched);
    },
    send: outbox.send,
    before: (fn, hook) => before(sdk, fn, hook),
    after: (fn, hook) => after(sdk, fn, hook),
  };

  sdk.setConfig(readPageSettings());
  const sendHeld = () => outbox.release((body) => sdk.send(body));
  watchConnection(({ downlink, effectiveType }) => {
    sdk.setConfig({ downlink, net_type: effectiveType });
    sendHeld();
  });
  // If both events fire, the second finds nothing held, because `release` empties the list.
  window.addEventListener("online", sendHeld);
  // Has to come before the queues are taken over, so that queued `log` calls note the recording
  // too.
  sdk.log = sdk.before(sdk.log, () => attempt(() => noteRecording(sdk)));
  takeOverQueues(sdk);
  return sdk;
}

/** For plugins, whose failures cost the one entry and never reach the page. */
export function logQuietly(sdk: ExperienceSdk, type: string, makeData: () => UnknownRecord | undefined) {
  // `makeData` runs inside the guard as well; if it returns nothing, no entry is made.
  attempt(() => {
    const data = makeData();
    if (data) sdk.log(type, data);
  });
}
