import html2canvas from "html2canvas-pro";

window.html2canvas = (element, options) => html2canvas(element, { ...options, logging: false });
