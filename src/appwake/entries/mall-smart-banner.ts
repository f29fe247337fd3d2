// The mall's phone front page leaves all decisions to the loader.
import { withLoader } from "../smartbanner/loader-script";

const pageCode = "mallIndex";
const loaderCacheMs = 300_000;

withLoader(loaderCacheMs, (loader) => {
  loader.init({ bizKey: "vendaro", pageCode });
  loader.ready((banner) => banner.sbLogic(banner.getBizText(pageCode)));
});
