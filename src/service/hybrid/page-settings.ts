import type { HybridPlatform } from "../../platform/contracts/hybrid";

// What a page can set before the layer's script runs.
declare global {
  interface Window {
    /** The page has loaded the bridge scripts itself. */
    _ORVQ_HYBRID_LOAD_SYNC?: boolean;
    _ORVQ_HYBRID_PLATFORM_BASEPATH?: string;
    _ORVQ_HYBRID_PLATFORM_CONFIG?: Record<string, Partial<HybridPlatform>>;
    /** Links that open a new window go through `pushWindow`: in apps and Safari on iOS, or ("VUE") everywhere. */
    _ORVQ_HYBRID_AUTO_PUSH_WINDOW?: boolean;
    _ORVQ_HYBRID_AUTO_PUSH_WINDOW_VUE?: boolean;
    _ORVQ_HYBRID_DISABLE_AUTO_PUSH_WINDOW?: boolean;
    _ORVQ_NATIVE_AUTO_PUSH_WINDOW?: boolean;
  }
}
