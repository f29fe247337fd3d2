import { installAmdShim, startPageModules } from "../../../../loader/api";
import { pageFramework } from "../../../../platform/tessel/page-framework";
import { declareGlobalModule } from "../global-module";

declareGlobalModule(pageFramework());
installAmdShim();
startPageModules();
