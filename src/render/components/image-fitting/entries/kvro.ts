export { fitStoreUrl as getFitUrl } from "..";
