import { renderSVG } from "uqr";
import { qrCodeHost } from "../../../src/shared/settings/channel-pages.ts";
import { scenes } from "../../fixtures/images/scenes.ts";
import { box, svg } from "../../fixtures/images/shapes.ts";
import { type Route, type ServiceRequest, text } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";

/** The campaign's scenery, with a dark panel where the page puts its code. */
const background = () =>
  svg(
    990,
    556,
    `<g transform="translate(0 -92) scale(1.32)">${scenes.festival!()}</g>`,
    box(345, 130, 300, 308, 16, "#1d2a52", { opacity: 0.92 }),
  );

function qrCode({ query: { biz_code, content } }: ServiceRequest) {
  if (!biz_code || !content) return text("biz_code and content are required", { status: 400 });
  return { type: "svg", body: renderSVG(content, { border: 3 }), verbatim: true };
}

/** The images that a PC shows in place of a page that is made for the app. */
export const qrRoutes: Route[] = [
  { host: qrCodeHost, path: "/qrcode.do", handle: qrCode },
  imageRoute("qr-page", { "background-990-556": background }),
];
