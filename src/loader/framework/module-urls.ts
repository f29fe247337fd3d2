/*
 * Changes how the framework names and finds modules, in two independent steps. The first wraps
 * `getFullPath` on the prototype that the framework's modules share, so that it reaches each
 * module that inherits the method. The second turns a table of short names into module settings
 * and hands them to `framework.config`.
 */
import { withoutRepeatedVersion } from "../../platform/modules/module-url";
import type { FrameworkModule } from "../../platform/tessel/module-record";
import type { Tessel } from "../../platform/tessel/page-framework";

/**
 * A value may be one id or a list with one id; either goes to the framework unchanged as `alias`.
 */
const shortNames = {
  "mui/mallbar": "mui/mallbar/index",
  "mui/share": "mui/share/share_pc",
  "mui/share-m": "mui/share/index",
  "mui/overlay": "mui/overlay/index",
  "mui/wishlist": "mui/wishlist/wishlist",
  "mui/vndquser": "mui/vndquser/vndquser",
  "mui/brandbar": "mui/brandbar/brandbar",
  "mui/bottombar": "mui/bottombar/bottombar",
  "mui/minilogin": "mui/minilogin/index",
  "mui/storage": "mui/storage/index",
  "mui/minicart": "mui/minicart/minicart",
  "mui/code-tracker": "mui/code-tracker/code-tracker",
  "mui/tabs": "mui/tabs/index",
  "mui/cover": "mui/cover/index",
  "mui/msg": "mui/msg/index",
  "mui/prompt": "mui/prompt/index",
  "mui/lib": "mui/lib/index",
  "mui/overlay/tip": ["mui/overlay/tip/index"],
  "mui/view-port-listen": ["mui/view-port-listen/index"],
  "mui/cover/sliding-menu": ["mui/cover/sliding-menu/index"],
  "mui/btscfg-g": ["mui/btscfg-g/index"],
  "mui/bucket": ["mui/bucket/index"],
  "mui/searchbar/plugin/history": ["mui/searchbar/plugin/history/index"],
  "mui/searchbar/template": ["mui/searchbar/template/index"],
  "mui/searchbar": ["mui/searchbar/index"],
};

/**
 * `_getFullPath` is the method as it was before the patch, kept on the prototype so that `this`
 * stays the module.
 */
type PatchedModule = FrameworkModule & { _getFullPath(): string };

/** Takes a repeated version out of the framework's module URLs, and registers the mall's short names. */
export function patchModuleUrls(framework: Tessel) {
  const { prototype } = framework.Loader.Module;
  // A page may carry this twice, and a patch over the patch would call itself for ever.
  if (!("_getFullPath" in prototype)) {
    Object.assign(prototype, {
      _getFullPath: prototype.getFullPath,
      // The result stays in `fullpath`, so a path is worked out once, and one already set is
      // returned untouched.
      getFullPath(this: PatchedModule) {
        return (this.fullpath ||= withoutRepeatedVersion(this._getFullPath()));
      },
    });
  }
  const modules: Record<string, object> = {};
  // `mui/tabs`, for example, gets `{ alias: "mui/tabs/index" }`.
  for (const [name, alias] of Object.entries(shortNames)) modules[name] = { alias };
  framework.config({ modules });
}
