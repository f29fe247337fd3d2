import { patchModuleUrls } from "../../../../loader/api";
import { pageFramework } from "../../../../platform/tessel/page-framework";
import { declareMobileModule } from "../mobile/mobile-module";

const framework = pageFramework();
declareMobileModule(framework);
patchModuleUrls(framework);
