import { attempt } from "../../shared/guarded";
import { asArray, asRecord, isObject, valueAt } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";

/** Hands each module the entry of the interactive play that it belongs to, as `__playInfo` in its data. */
export default function attachPlayInfo(this: AbilityContext) {
  // By descriptor, not by count: after a reset the list starts anew.
  const handled = new WeakSet<object>();

  const attach = () => {
    const { pageInfo, modules = [], data = {} } = this.store.get("pageData") ?? {};
    const plays = pageInfo?.quorrinPlay;
    if (!plays) return;
    for (const module of modules) {
      if (handled.has(module)) continue;
      handled.add(module);
      const uuid = String(module.uuid);
      const moduleData = (data[uuid] = asRecord(valueAt(data, uuid)));
      const playId = valueAt(plays, "uuids", uuid);
      const entry = asArray(valueAt(plays, "data")).find(
        (play) => playId && valueAt(play, "playId") === playId,
      );
      if (entry) moduleData.__playInfo = entry;
      parseLayers(moduleData.__playData, uuid);
    }
  };
  this.hook("pageDataAfterFirstScreen", attach);
  this.hook("pageDataAfterFellowScreen", attach);
  if (this.isLate) attach();
}

function parseLayers(playData: unknown, uuid: string) {
  if (!isObject(playData) || !playData.layerConfigs) return;
  attempt(
    () => (playData.layerConfigs = JSON.parse(String(playData.layerConfigs))),
    () => console.warn(`模块${uuid}layerConfigs解析失败`),
  );
}
