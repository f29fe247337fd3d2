export { Cookie as default } from "../cookie";
