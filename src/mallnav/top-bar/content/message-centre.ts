/*
 * Starts the message centre in one of two ways. When both scripts have already left their objects
 * in the page, those are destroyed and started again. Otherwise, once the framework is ready,
 * members get both scripts and other visitors only `umpp`. What the menu does on opening is
 * published as `showList`, which draws the messages or, after a failed load, loads again first.
 */
import { pageFramework } from "../../../platform/tessel/page-framework";
import { attempt } from "../../../shared/guarded";
import type { TopBar } from "../kernel";
import { loadForMenu, type Restartable, scriptRelease } from "../outside-scripts";
import { frameworkVersion } from "../util/environment";
import { assetUrl } from "../util/urls";

const name = "fn-notiqo";

/** Loads the message centre for members, and its companion `umpp` for everyone. */
export function startMessageCentre(bar: TopBar) {
  const framework: ReturnType<typeof pageFramework> & { VNDQC?: { umpp?: Restartable } } = pageFramework();
  const { use, getScript } = framework;
  const isModern = frameworkVersion() >= 1.2;
  const companion = `umpp/${scriptRelease(bar, "fn-umpp")}/`;
  const centre = `notiqo/${scriptRelease(bar, name)}/`;

  // Both are taken down before either starts. For a visitor who is no longer signed in, `base`
  // stays destroyed.
  function restart(umpp: Restartable, base: Restartable) {
    umpp.destroy();
    base.destroy();
    umpp.init();
    if (bar.isLogin) base.init();
  }

  function loadBoth(onReady = () => {}) {
    const url = assetUrl(`/vndqc/??${companion}index-min.js,${centre}index-min.js`);
    function finish() {
      publish(renderMessages);
      onReady();
    }
    // From 1.2 on the loaded files are modules that `use` must still attach. The nesting attaches
    // the companion before the centre, and `finish` runs last.
    const attach = () => use(`vndqc/${companion}`, () => use(`vndqc/${centre}`, finish));
    // Once that has failed, the menu opens all the same, and asks again.
    const askAgain = () => publish(() => loadBoth(renderMessages));
    use("core", () => loadForMenu(url, isModern ? attach : finish, askAgain));
  }

  function loadCompanion() {
    if (isModern) use(`vndqc/${companion}`);
    else use("core", () => getScript(assetUrl(`/vndqc/${companion}index-min.js?t=${Date.now()}`)));
  }

  function renderMessages() {
    if (isModern) window.Notiqo?.base.renderHover();
    // Every opening shows the latest messages.
    bar.set(name, "isRender", false);
  }

  // Publishing again replaces the earlier `showList` and clears `isRender`, so the next opening
  // calls the new one. It returns true because the menu opens only with a true result.
  function publish(onOpening: () => void) {
    function showList() {
      onOpening();
      return true;
    }
    bar.set(name, { exports: { showList }, cbRender: "showList", isRender: false });
  }

  const { Notiqo } = window;
  const umpp = framework.VNDQC?.umpp;
  if (Notiqo && umpp) attempt(() => restart(umpp, Notiqo.base));
  else framework.ready(() => (bar.isLogin ? loadBoth() : loadCompanion()));
}
