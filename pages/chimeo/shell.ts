/*
 * Builds a phone page whose schema and data stand inline in the body, for a deferred script to
 * render into the empty root. Until then, or if that script can't be loaded, a line of text and a
 * download link are what the visitor sees.
 */
import type { PageShell } from "../../build/pages.ts";
import { developmentData, developmentSchema, withBookkeeping } from "../../src/content/api.ts";
import { chimeoImagesUrl, chimeoPagesHost, chimeoSiteHost } from "../../src/shared/settings/content-pages.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import styles from "./styles/page.css?inline";

/**
 * Avatars go by place in the list: the first consultant gets `consultant-1.svg`, so reordering the
 * entries also swaps their pictures.
 */
const consultants = [
  { name: "林顾问", tags: "制造,部署,培训" },
  { name: "周顾问", tags: "零售,流程设计" },
  { name: "陈顾问", tags: "人事,考勤,薪酬" },
].map((consultant, index) => ({ ...consultant, avatar: `${chimeoImagesUrl}/consultant-${index + 1}.svg` }));

/** The development data, with consultants on the first tab. */
function pageData() {
  const data = developmentData();
  // Copies the data on the way down to the first entry under 10003 and replaces just its
  // `service`; the other entries and keys are passed on as they are.
  const [enterprise, ...others] = data[10003].data;
  return {
    ...data,
    10003: { data: [{ ...enterprise, service: withBookkeeping(7013, consultants) }, ...others] },
  };
}

const schema = developmentSchema();

/**
 * Stands inside a double-quoted `onerror` attribute, so it may contain single quotes only. It
 * needs the element `load-state` from the body.
 */
const reportFailure = "document.getElementById('load-state').textContent = '页面加载失败，请稍后刷新。'";

export const page: PageShell = {
  title: "Chimeo",
  about: "The official phone page of the workplace chat, rendered from its schema and data.",
  host: chimeoPagesHost,
  path: `/wow${schema.path}`,
  device: "phone",
  // Both scripts are deferred, so they run after the parser has reached the end of the body, where
  // `$page` and `$data` are set.
  html: (tools) =>
    tools.document({
      title: schema.title,
      // The page's script sends the page view.
      meta: {
        keywords: schema.keywords,
        description: schema.description,
        "data-spm": schema.spma,
        "statora-waiting": "MAN",
      },
      preconnect: [imageHost],
      head: `<script defer src="${tools.scripts("chimeo-official-page")}" onerror="${reportFailure}"></script>
<script defer src="${tools.scripts("tallyx")}"></script>`,
      styles,
      bodyAttributes: { "data-spm": schema.spmb },
      body: `<main id="root"></main>
<p class="notice" role="status"><span id="load-state">页面正在加载，如果一直没有内容，请刷新。</span><br>
您也可以<a href="//${chimeoSiteHost}/d/">直接下载 Chimeo</a>。</p>
<script>$page = ${tools.inline(schema)}; $data = ${tools.inline(pageData())};</script>`,
    }),
};
