import type { PageDocument } from "../../../pagedata/api";
import { requireDefault } from "../../../platform/require-modules";
import type { UnknownRecord } from "../../../shared/values/objects";

export interface RequestExtras {
  /** Merged into the request for page data. */
  reqParams?: UnknownRecord;
}

type Awaitable<Value> = Value | Promise<Value>;

/** How a page takes part in its own life: the class that the module `__pageInterceptor` exports. */
export interface PageInterceptor {
  onBeforeFirstScreen?(): Awaitable<RequestExtras | undefined>;
  /** Called before the screen is drawn, as `onFellowScreenCallback` is. */
  onFirstScreenCallback?(data: PageDocument): unknown;
  onBeforeFellowScreen?(): Awaitable<RequestExtras | undefined>;
  onFellowScreenCallback?(screen: PageDocument): unknown;
}

/** A page whose interceptor can't be had goes on without. */
export async function loadInterceptor() {
  const id = window.__pageInterceptor;
  if (!id || typeof id !== "string") return undefined;
  const Interceptor = await requireDefault<new () => PageInterceptor>(id).catch(console.error);
  return Interceptor ? new Interceptor() : undefined;
}
