// What pages load as a module; the other files here take the function itself.
import { standardFetch } from "./standard-fetch";

export default standardFetch;
