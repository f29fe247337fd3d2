export { getQuality as get } from "..";
