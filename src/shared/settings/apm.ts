/** Takes the APM SDK's records and screenshots, and hands out its cloud control. */
export const apmCollectorHost = "apm.statlynx.com";

// On the CDN
export const apmSdkFile = "kelvapm/2.0.9/es5/kelvapm.iife.js";
export const drawingLibraryFile = "html2canvas/2.5.0/html2canvas.js";
