import type { Callback, Hybrid } from "../types";
import { answer, optionsOf } from "./answer";

const ignore = () => {};

export function audio(orvq: Hybrid) {
  const { _store } = orvq;
  // Browsers refuse sounds that no touch has asked for, and end a start that is paused at once.
  const start = (sound: HTMLAudioElement) => sound.play()?.catch(ignore);

  const control = (act: (sound: HTMLAudioElement) => void) => (id: number, callback?: Callback) => {
    const sound = _store.get(id);
    if (!sound) return orvq._noSuchApi(callback);
    act(sound);
    answer(callback);
  };

  return {
    audio: {
      play(options: string | { url: string; loop?: boolean }, callback?: Callback) {
        const { url, loop } = optionsOf(options, "url");
        const sound = new Audio(url);
        sound.loop = !!loop;
        sound.load();
        start(sound);
        const result = { soundId: _store.set(sound) };
        answer(callback, result);
        return result;
      },
      pause: control((sound) => sound.pause()),
      resume: control(start),
      stop(id: number, callback?: Callback) {
        _store.get(id)?.pause();
        _store.remove(id);
        answer(callback);
      },
    },
  };
}
