import type { ExperienceStatistics } from "../../platform/contracts/experience-statistics";
import { attempt } from "../../shared/guarded";
import { watchConnection } from "../../shared/reporting/connection";

/** Hands records to the code tracker's "tes" channel, or to the queues that it takes over when it starts. */
export function createSend(): ExperienceStatistics["send"] {
  let isFirst = true;
  return (name, fields, full, immediate) => {
    attempt(() => {
      if (isFirst) {
        isFirst = false;
        addNetworkFields();
      }
      const key = `${name}${fields[0]}`;
      const track = (immediate && window.tesTrackIme) || window.tesTrack;
      if (track) track(key, [name, ...fields], full);
      else (window[full ? "tes_full_queue" : "tes_queue"] ??= []).push([key, name, ...fields]);
    });
  };
}

function addNetworkFields() {
  const channel = window.batIns?.tes;
  if (!channel) return;
  watchConnection(({ type, effectiveType }) =>
    channel.mergeExtra({ net_t: type || "", net_et: effectiveType || "" }),
  );
}
