import { pageFramework } from "../../../../platform/tessel/page-framework";
import { bootstrap } from "../bootstrap";
import { isEarlyFramework } from "../namespace";

const framework = pageFramework();
const namespace = framework.app ? framework.app("VNDQ") : framework;
window.VNDQ = namespace;

const start = () => bootstrap(framework, namespace);
if (isEarlyFramework(framework)) framework.add("mod~global", start);
else {
  framework.add("mod~global", () => {});
  start();
}
