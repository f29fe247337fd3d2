import { attempt } from "../shared/guarded";
import { globalScope } from "../shared/runtime";
import { Url } from "../shared/urls/url";
import { asString, type UnknownRecord } from "../shared/values/objects";

/** The parts of a page's URL; undefined, with the message on the console, when it can't be parsed. */
export const parsePageUrl = (url: string, errorMessage = "data-loader parse page url error") =>
  attempt(
    () => new Url().parse(url),
    (error) => console.error(errorMessage, error),
  );

/** The page's id in the page builder: the last part of the query value "zvh_pid". */
export const pageIdOf = (pid: unknown) => (pid ? String(pid).split("-").pop() : undefined);

/** The campaign page's id, with which its path ends: 1234 for "act/spring-1234", none for "act/spring". */
export function campaignPageIdOf(path: unknown) {
  const segment = asString(path).split("/").pop();
  const id = segment ? Number(segment.split("-").pop()) : Number.NaN;
  return Number.isNaN(id) ? undefined : id;
}

/** The URL that the page has forced on its data requests, with the page's own query over it except for its id. */
export function forcePageUrl({ zvh_pid: _, ...query }: UnknownRecord) {
  const forcedUrl = globalScope._forceJumbrelReqUrl;
  const forced = forcedUrl ? parsePageUrl(forcedUrl, "ForceJumbrelReqUrl parse url error") : undefined;
  if (forced) Object.assign(forced.params, query);
  return forced;
}
