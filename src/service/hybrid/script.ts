// The layer's own script. Pages also find the layer as a loader module.
import { installHybrid } from "./install";

const orvq = installHybrid();
const { TESSEL, define } = window;
const factory = () => orvq;

if (TESSEL?.add) {
  TESSEL.add("mui/hybrid/index", factory);
  TESSEL.add("@orvq/mui-hybrid/index", factory);
} else if (define) {
  define(factory);
}
