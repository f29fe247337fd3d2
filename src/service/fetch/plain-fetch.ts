import { standardFetch } from "./standard-fetch";

export default standardFetch;
