// The banner's file brings the global modules along, for pages whose other scripts don't.
import "./global-mod-m";
import { pageFramework } from "../../../../platform/tessel/page-framework";
import { declareGlobalModule } from "../global-module";
import { declareHeadBanner } from "../head-banner";

const framework = pageFramework();
declareGlobalModule(framework);
declareHeadBanner(framework);
