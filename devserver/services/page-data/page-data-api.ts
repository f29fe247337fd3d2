/**
 * Gateway API name under which the handler for a page's next screen is registered.
 */
export const pageDataApi = "gatx.lumeria.jumbrel.core.service.route.PageRecommendService";
