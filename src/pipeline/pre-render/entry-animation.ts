import { callLogger } from "../../platform/logger";
import { withTimeout } from "../../shared/async/with-timeout";
import { attempt } from "../../shared/guarded";
import { localStore } from "../../shared/storage";
import { commaList } from "../../shared/values/flags";
import { addPackage } from "./add-package";
import { debug } from "./page-state";

export interface AnimationOptions {
  disable?: boolean;
  /** How often it plays: "e" every time, "p2" twice since the page went online, "d1" once a day. Default: "p1". */
  sp?: string;
  /** "before", the default: it is put in place during the pre-load. Otherwise as the page is opened. */
  insertTime?: string;
  lib?: { name: string; version: string; props?: unknown };
  /** It plays only where the opened URL contains `q`. */
  cond?: { q?: string };
}

interface AnimationLibrary {
  prepare?(props: unknown): void;
  init?(props: unknown): void;
  run?(options: AnimationOptions): Promise<unknown>;
  destroy?(): void;
}

const playsKey = "ark_prender_ani_sp";
const maxRecordedPlays = 10;
const logDelayMs = 800;
/** The page stands still until the animation is over; one that never ends is taken away. */
const maxAnimationMs = 8000;

/** When it has played, newest first. Times that lie ahead are of a clock that was wrong. */
const readPlays = () =>
  location.href.includes("clear_ani_sp=true")
    ? []
    : commaList(localStore.get(playsKey))
        .map(Number)
        .filter((time) => time <= Date.now());

export function mayPlay({ disable, sp = "p1" }: AnimationOptions) {
  if (disable === true) return false;
  const [rule, digit] = sp;
  if (rule === "e") return true;
  const limit = Number(digit);
  if (!(limit > 0) || (rule !== "p" && rule !== "d")) return false;
  const oldestCounted = readPlays()[limit - 1];
  const periodStart = rule === "d" ? new Date().setHours(0, 0, 0, 0) : Number(window.$mosaiko?.extranetTime);
  return oldestCounted === undefined || oldestCounted < periodStart;
}

/** The animation that greets the visitor of a pre-loaded page. Nothing that it does wrong stops the page. */
export function createEntryAnimation(options: AnimationOptions) {
  const { insertTime = "before", lib, cond } = options;
  const isInsertedEarly = insertTime === "before";
  const onLoadFailure = (error: unknown) => debug("run-ani-lib-fail", error);
  let library: AnimationLibrary | undefined;

  function setUp(loaded: AnimationLibrary) {
    const isAttached = window.__prerender?.attached;
    if (isInsertedEarly) {
      if (!loaded.init || isAttached) throw new Error("too late, or the library has no init");
      loaded.init(lib?.props);
    } else if (!isAttached) loaded.prepare?.(lib?.props);
    library = loaded;
  }

  return {
    load() {
      if (!lib) return;
      addPackage(lib.name, lib.version);
      window.require?.(
        [`${lib.name}/index`],
        (loaded) => attempt(() => setUp(loaded.default ?? loaded), onLoadFailure),
        onLoadFailure,
      );
    },
    beforeAttach() {
      if (isInsertedEarly) return;
      if (library) attempt(() => library?.init?.(lib?.props), debug);
      else debug("ani_lib not ready");
    },
    async play() {
      if (!library?.run) return;
      try {
        if (cond?.q && !location.href.includes(cond.q)) return library.destroy?.();
        recordPlay();
        await withTimeout(library.run(options), maxAnimationMs, () => library?.destroy?.());
      } catch (error) {
        debug(error);
      }
    },
  };
}

export type EntryAnimation = ReturnType<typeof createEntryAnimation>;

function recordPlay() {
  localStore.set(playsKey, [Date.now(), ...readPlays()].slice(0, maxRecordedPlays).join());
  setTimeout(() => {
    const gokey = `name=${window.$mosaiko?.campaignPageId}`;
    callLogger("record", "/Homepage_venue.Entry_animation.Load_succeed", "OTHER", gokey, "GET");
  }, logDelayMs);
}
