// The scene says where the visitor came from. It is stored when they land, and handed to the app when they open it.

import { localStore, sessionStore } from "../../shared/storage";
import { decodeSafely } from "../../shared/urls/query";
import { asRecord, isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import type { Page } from "../common/page";
import { decodedQuery } from "../common/pairs";
import { getLocal, getSession, setLocal, setSession } from "../common/storage";
import { storeProxy2 } from "../common/store-proxy";

interface SceneRecord {
  type?: unknown;
  data: UnknownRecord;
}

const clickRecordKey = "__Msite_download_cps";
const sceneKey = "__Msite_download_url";
const clickCacheTimeMs = 3 * 86_400_000;

/** The affiliate click, which the storage frame holds for all of the site's hosts. */
let clickRecord: unknown;

const storeTimeOf = (record: unknown) => Number(asRecord(asRecord(record).data).storeTime) || 0;

/** Links could once give their scene a time that our clock hasn't reached, and so stay the newest for good. */
const isForged = (record: unknown) => storeTimeOf(record) > Date.now();

/** The first of the newest. */
const newest = (...records: unknown[]) =>
  records
    .map((record) => (isForged(record) ? undefined : record))
    .reduce((best, record) => (storeTimeOf(record) > storeTimeOf(best) ? record : best));

export function loadClickRecord() {
  storeProxy2.get(clickRecordKey, { filter: parseJson }, (error, record) => {
    // This page's own click may have been confirmed first.
    if (!error && record) clickRecord = newest(record, clickRecord);
  });
}

function storeCpsClickId(cpsClickId: string) {
  const data = { cacheType: "session", cacheTime: clickCacheTimeMs, storeTime: Date.now(), cpsClickId };
  const record: SceneRecord = { type: "cpsClickId", data };
  storeProxy2.set(clickRecordKey, JSON.stringify(record), (error) => {
    if (!error) clickRecord = record;
  });
}

function storeIncomingScene(text: string, defaults: SceneRecord): SceneRecord {
  const incoming = parseJson(decodeSafely(text));
  if (!isPlainObject(incoming)) {
    console.error("__sceneInfo is not a JSON object:", text);
    return defaults;
  }
  // The newest scene has the credit, so the time is never the link's word.
  const data: UnknownRecord = { ...defaults.data, ...asRecord(incoming.data) };
  data.storeTime = defaults.data.storeTime;
  const scene = { ...defaults, ...incoming, data };
  if (scene.data.cacheType === "session") setSession(sceneKey, scene);
  if (scene.data.cacheType === "local") setLocal(sceneKey, JSON.stringify(scene));
  return scene;
}

export function captureSceneInfo({ loadTime }: Page) {
  // Once its time has come, a forged scene would count.
  if (isForged(getSession(sceneKey))) sessionStore.remove(sceneKey);
  if (isForged(getLocal(sceneKey))) localStore.remove(sceneKey);
  if (window.AFF_CPS_CLICKID) storeCpsClickId(window.AFF_CPS_CLICKID);
  const { __sceneInfo: incoming, src = null, fbclid, gclid } = decodedQuery(location.href);
  const defaults = { type: "", data: { cacheTime: 0, cacheType: "session", storeTime: loadTime } };
  const scene = incoming ? storeIncomingScene(incoming, defaults) : defaults;
  if (src || fbclid || gclid) {
    setSession(sceneKey, {
      ...scene,
      type: "trafficSrc",
      data: { ...scene.data, trafficSrc: src, fbclid, gclid },
    });
  }
}

/** The newest stored scene, without what only storage needs. Scenes don't expire. */
function readSceneInfo(): SceneRecord {
  const scene = asRecord(newest(clickRecord, getSession(sceneKey), getLocal(sceneKey)));
  const { cacheTime, cacheType, storeTime, ...data } = asRecord(scene.data);
  return { ...scene, data };
}

export const sceneJson = () => JSON.stringify(readSceneInfo());
