/*
 * Creates the marketplace's page-view step from the full page-view build.
 */
import { fullPageView } from "../../builds";
import { createPageViewStep } from "../../page-view/page-spm-step";

export default createPageViewStep(fullPageView);
