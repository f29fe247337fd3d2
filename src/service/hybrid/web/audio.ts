/*
 * Plays sounds and keeps each audio element in the layer's store. The id that `play` hands out is
 * what the other operations take, and it holds until `stop`.
 */
import type { Hybrid, HybridCallback } from "../../../platform/contracts/hybrid";
import { respond, toOptions } from "./calls";

const ignore = () => {};

export function audio(orvq: Hybrid) {
  const { _store } = orvq;
  // `play` rejects without a user gesture, and when the sound is paused before it has started.
  const start = (sound: HTMLAudioElement) => sound.play()?.catch(ignore);

  const soundOf = (id: number) => {
    // Watches share this store, so the id of something else must not pass for a sound.
    const sound = _store.get(id);
    return sound instanceof HTMLAudioElement ? sound : undefined;
  };

  const control = (act: (sound: HTMLAudioElement) => void) => (id: number, callback?: HybridCallback) => {
    const sound = soundOf(id);
    if (!sound) return orvq._noSuchApi(callback);
    act(sound);
    respond(callback);
  };

  return {
    audio: {
      play(options: string | { url: string; loop?: boolean }, callback?: HybridCallback) {
        const { url, loop } = toOptions(options, (url) => ({ url }));
        const sound = new Audio(url);
        sound.loop = !!loop;
        sound.load();
        start(sound);
        // The answer comes without waiting for playback, and a refused start isn't reported in it.
        const result = { soundId: _store.set(sound) };
        respond(callback, result);
        return result;
      },
      pause: control((sound) => sound.pause()),
      resume: control(start),
      // Unlike `pause` and `resume`, this answers without an error for an unknown id too.
      stop(id: number, callback?: HybridCallback) {
        soundOf(id)?.pause();
        _store.remove(id);
        respond(callback);
      },
    },
  };
}
