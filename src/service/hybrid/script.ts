// The layer's own script. Pages also find the layer as a loader module.
import { installHybrid } from "./install";

const orvq = installHybrid();
const { TESSEL, define } = window as any;
const give = () => orvq;

if (TESSEL?.add) {
  TESSEL.add("mui/hybrid/index", give);
  TESSEL.add("@orvq/mui-hybrid/index", give);
} else if (define) {
  define(give);
}
