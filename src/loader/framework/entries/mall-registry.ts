/*
 * Tells the page's framework where the mall's packages lie and what their modules need.
 */
import { pageFramework } from "../../../platform/tessel/page-framework";
import { mallModules } from "../mall-modules";
import { mallPackages } from "../mall-packages";

pageFramework().config({ combine: true, packages: mallPackages(), modules: mallModules() });
