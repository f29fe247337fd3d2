/*
 * Describes, family by family, the operations of `window.Orvq` that the hybrid page offers as
 * buttons. An entry pairs the name on the button with a function that makes the call using sample
 * arguments and passes the page's callback on. Operations that respond to a call are kept apart
 * from watches, whose ids the page needs to end them. The sound operations also share the id of
 * the sound played last.
 */
import { toneUrl } from "./tone";

type OnResult = (result: unknown) => void;

/**
 * The names in `watches` matter beyond their label: the page makes the name of the ending
 * operation from them, by putting `clearWatch` in place of `watch` and what follows it.
 */
interface Family {
  title: string;
  about: string;
  /** Each calls the operation of its name, which responds through `onResult`. */
  operations: Record<string, (onResult: OnResult) => void>;
  /** The same for operations that go on reporting. They return the id that ends them. */
  watches?: Record<string, (onResult: OnResult) => unknown>;
}

/**
 * Read while the module loads, so the script that sets `window.Orvq` must have run before.
 */
const orvq = window.Orvq!;
const api = { api: "gatx.common.getTimestamp", v: "1.0" };

/**
 * Set by `audio.play` and read by pause, resume and stop, so a sound has to be played first.
 * Playing again replaces the id, and from then on the three act on the newer sound.
 */
let soundId: number;

export const families: Family[] = [
  {
    title: "Messages",
    about: "A toast goes by itself. The title stands in the tab, or above the page in an app.",
    operations: {
      toast: (onResult) => orvq.toast({ text: "已加入购物车", duration: 1500 }, onResult),
      // The time makes each title differ from the last, so a second click can be seen to work.
      setTitle: (onResult) => orvq.setTitle(`Title of ${new Date().toLocaleTimeString()}`, onResult),
    },
  },
  {
    title: "Windows",
    about: "In an app a page opens in a window of its own, and the one before stays as it is.",
    operations: {
      // The address is built from the page's own origin, so it fits whatever host and port serve
      // the example.
      pushWindow: (onResult) => orvq.pushWindow(`${location.origin}/service-access`, onResult),
      // Passes no callback on, so its line on the page keeps the dots it starts with.
      popWindow: () => orvq.popWindow(),
      "app.open": (onResult) =>
        orvq.app.open({ url: "vendaro://www.vendaro.com/hybrid", timeout: 1500 }, onResult),
    },
  },
  {
    title: "Visitor",
    about: "The first request to the gateway brings its client along.",
    operations: {
      isLogin: (onResult) => orvq.isLogin(onResult),
      login: (onResult) => orvq.login(onResult),
      // The same request on every click, for the server's time, which needs no input from the
      // visitor.
      gatx: (onResult) => orvq.gatx(api, onResult),
      h5TradePay: (onResult) => orvq.h5TradePay({ orderId: "20260101" }, onResult),
    },
  },
  {
    title: "Position",
    about: "The browser asks the visitor first.",
    operations: {
      "geolocation.getCurrentPosition": (onResult) =>
        orvq.geolocation.getCurrentPosition({ timeout: 10_000 }, onResult),
    },
    watches: {
      "geolocation.watchPosition": (onResult) =>
        orvq.geolocation.watchPosition({ timeout: 10_000 }, onResult),
    },
  },
  {
    title: "Movement",
    about: "Take a phone in your hand, tilt it, shake it.",
    operations: {},
    watches: {
      "motion.watch": (onResult) => orvq.motion.watch({}, onResult),
      "orientation.watch": (onResult) => orvq.orientation.watch({}, onResult),
      "shake.watch": (onResult) =>
        orvq.shake.watch({}, (result: object) =>
          onResult({ ...result, at: new Date().toLocaleTimeString() }),
        ),
    },
  },
  {
    title: "Sound and vibration",
    about: "A tone of six seconds.",
    operations: {
      "audio.play": (onResult) => {
        // The id comes from what `play` returns, not from the result given to the callback, so it
        // is known as soon as the call is made.
        soundId = orvq.audio.play(toneUrl(), onResult).soundId;
      },
      "audio.pause": (onResult) => orvq.audio.pause(soundId, onResult),
      "audio.resume": (onResult) => orvq.audio.resume(soundId, onResult),
      "audio.stop": (onResult) => orvq.audio.stop(soundId, onResult),
      "vibration.vibrate": (onResult) => orvq.vibration.vibrate(200, onResult),
    },
  },
  {
    title: "Connection and visibility",
    about: "Watch, then change to another tab and come back.",
    operations: {
      "network.getType": (onResult) => orvq.network.getType(onResult),
      "visibility.getState": (onResult) => orvq.visibility.getState(onResult),
    },
    watches: {
      "network.watch": (onResult) => orvq.network.watch(onResult),
      "visibility.watch": (onResult) => orvq.visibility.watch(onResult),
    },
  },
  {
    title: "Only in apps",
    about: "A browser responds that it has no such thing.",
    operations: {
      getUtdid: (onResult) => orvq.getUtdid(onResult),
      showTitle: (onResult) => orvq.showTitle(onResult),
      hideTitle: (onResult) => orvq.hideTitle(onResult),
      share: (onResult) => orvq.share({ text: "暖冬食集" }, onResult),
      scanCode: (onResult) => orvq.scanCode({}, onResult),
      // Unlike its neighbours, this one takes the operation to call as a string, followed by its
      // parameters, here none.
      callBreezel: (onResult) =>
        orvq.callBreezel("OrvqHADeviceEvaluationBridge.getPerformanceInfo", {}, onResult),
    },
  },
];
