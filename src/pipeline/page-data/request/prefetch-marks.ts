import type { PageDocument } from "../../../pagedata/api";
import { isTrue } from "../../../shared/values/flags";

const gatewayMarks = { isPrefetch: true, prefetchType: "gatx" };

const isGatewayPrefetch = ({ gatxPrefetch }: PageDocument) => isTrue(gatxPrefetch);

/** The app may have served a gateway request from its own prefetch of it; the screen says so, or the response. */
export function markGatewayPrefetch(screen: PageDocument, responseFlag?: unknown) {
  if (isGatewayPrefetch(screen) && !screen.isPrefetch) Object.assign(screen, gatewayMarks);
  else if (["true", "1"].includes(String(responseFlag)))
    Object.assign(screen, gatewayMarks, { gatxPrefetch: true });
}

/** Was the screen prefetched through the gateway? */
export function gatewayPrefetchOf(screen: PageDocument) {
  const isPrefetch = isGatewayPrefetch(screen);
  return { isPrefetch, prefetchType: isPrefetch ? "gatx" : undefined };
}

/** Was it prefetched in any way, and in which? */
export function anyPrefetchOf(screen: PageDocument) {
  const { isPrefetch, prefetchType } = gatewayPrefetchOf(screen);
  return {
    isPrefetch: screen.isPrefetch === true || isPrefetch,
    prefetchType: screen.prefetchType || prefetchType,
  };
}
