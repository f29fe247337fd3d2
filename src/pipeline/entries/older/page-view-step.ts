/*
 * Creates the page-view step from the older page-view build.
 */
import { olderPageView } from "../../page-view/builds";
import { createPageViewStep } from "../../page-view/page-spm-step";

export default createPageViewStep(olderPageView);
