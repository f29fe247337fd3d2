// The module that pages load first in browsers without `Set`.
import { installPolyfills } from "./polyfills";

installPolyfills(window);
