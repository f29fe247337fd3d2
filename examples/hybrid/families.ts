import { toneAddress } from "./tone";

type Tell = (answer: unknown) => void;

interface Family {
  title: string;
  about: string;
  /** Each calls the operation of its name, which answers through `tell`. */
  operations: Record<string, (tell: Tell) => void>;
  /** The same for operations that go on telling. They give the id that ends them. */
  watches?: Record<string, (tell: Tell) => unknown>;
}

const orvq = window.Orvq!;
const api = { api: "gatx.common.getTimestamp", v: "1.0" };

let soundId: number;

export const families: Family[] = [
  {
    title: "Messages",
    about: "A toast goes by itself. The title stands in the tab, or above the page in an app.",
    operations: {
      toast: (tell) => orvq.toast({ text: "已加入购物车", duration: 1500 }, tell),
      setTitle: (tell) => orvq.setTitle(`Title of ${new Date().toLocaleTimeString()}`, tell),
    },
  },
  {
    title: "Windows",
    about: "In an app a page opens in a window of its own, and the one before stays as it is.",
    operations: {
      pushWindow: (tell) => orvq.pushWindow(`${location.origin}/service-access`, tell),
      popWindow: () => orvq.popWindow(),
      "app.open": (tell) => orvq.app.open({ url: "vendaro://www.vendaro.com/hybrid", timeout: 1500 }, tell),
    },
  },
  {
    title: "Visitor",
    about: "The first question to the gateway brings its client along.",
    operations: {
      isLogin: (tell) => orvq.isLogin(tell),
      login: (tell) => orvq.login(tell),
      gatx: (tell) => orvq.gatx(api, tell),
      h5TradePay: (tell) => orvq.h5TradePay({ orderId: "20260101" }, tell),
    },
  },
  {
    title: "Position",
    about: "The browser asks the visitor first.",
    operations: {
      "geolocation.getCurrentPosition": (tell) =>
        orvq.geolocation.getCurrentPosition({ timeout: 10_000 }, tell),
    },
    watches: {
      "geolocation.watchPosition": (tell) => orvq.geolocation.watchPosition({ timeout: 10_000 }, tell),
    },
  },
  {
    title: "Movement",
    about: "Take a phone in your hand, tilt it, shake it.",
    operations: {},
    watches: {
      "motion.watch": (tell) => orvq.motion.watch({}, tell),
      "orientation.watch": (tell) => orvq.orientation.watch({}, tell),
      "shake.watch": (tell) =>
        orvq.shake.watch({}, (answer: object) => tell({ ...answer, at: new Date().toLocaleTimeString() })),
    },
  },
  {
    title: "Sound and vibration",
    about: "A tone of six seconds.",
    operations: {
      "audio.play": (tell) => {
        soundId = orvq.audio.play(toneAddress(), tell).soundId;
      },
      "audio.pause": (tell) => orvq.audio.pause(soundId, tell),
      "audio.resume": (tell) => orvq.audio.resume(soundId, tell),
      "audio.stop": (tell) => orvq.audio.stop(soundId, tell),
      "vibration.vibrate": (tell) => orvq.vibration.vibrate(200, tell),
    },
  },
  {
    title: "Connection and visibility",
    about: "Watch, then change to another tab and come back.",
    operations: {
      "network.getType": (tell) => orvq.network.getType(tell),
      "visibility.getState": (tell) => orvq.visibility.getState(tell),
    },
    watches: {
      "network.watch": (tell) => orvq.network.watch(tell),
      "visibility.watch": (tell) => orvq.visibility.watch(tell),
    },
  },
  {
    title: "Only in apps",
    about: "A browser answers that it has no such thing.",
    operations: {
      getUtdid: (tell) => orvq.getUtdid(tell),
      showTitle: (tell) => orvq.showTitle(tell),
      hideTitle: (tell) => orvq.hideTitle(tell),
      share: (tell) => orvq.share({ text: "暖冬食集" }, tell),
      scanCode: (tell) => orvq.scanCode({}, tell),
      callBreezel: (tell) => orvq.callBreezel("OrvqHADeviceEvaluationBridge.getPerformanceInfo", {}, tell),
    },
  },
];
