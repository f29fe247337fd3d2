/*
 * Gives callers the standard fetch, without the JSONP handling.
 */
import { findStandardFetch } from "./standard-fetch";

export default findStandardFetch();
