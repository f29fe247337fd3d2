export { CrossDomainStorage as default } from "../storage-frame/client";
