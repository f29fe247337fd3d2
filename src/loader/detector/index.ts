// What the browser's own user agent says of it.
import "../bootstrap/built-ins";
import { detect } from "./detect";

export default detect({ ua: navigator.userAgent });
