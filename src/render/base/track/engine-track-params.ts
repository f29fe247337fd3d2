import type { TrackEvent } from "../event-bus";

const engineRecords: Record<string, { target: string; list: string; logkey: string } | undefined> = {
  EXP: { target: "trackInfo", list: "_pitExpose", logkey: "/lumeria_yxpt_common.common_exp.exp" },
  CLK: { target: "clickTrackInfo", list: "_next", logkey: "/lumeria_yxpt_common.common_click.click" },
};

/** Modules of the group-buying channel's engine list the names of their parameters; this makes a descriptor of them. */
export function fillEngineTrackParams(event: TrackEvent) {
  const record = engineRecords[event.type];
  const params = event.trackParams;
  if (!record || !params || params[record.target]) return event;
  const names = params[record.list];
  if (names && typeof names === "string") {
    const gokey = names.split(",").map((name) => `${name}=${params[name] ?? ""}`);
    params[record.target] = `${record.logkey}-----${gokey.join("&")}-----GET`;
  }
  return event;
}

export default fillEngineTrackParams;
