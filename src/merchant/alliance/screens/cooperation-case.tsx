/*
 * Shows one fixed case study in the shared frame, with nothing read from the site data.
 */
import { h } from "../../../platform/components";
import { image } from "../site-data";
import { Screen } from "./screen";

/**
 * Joined without a separator, as Chinese sentences need no space between them. The result is a
 * single paragraph that follows the picture.
 */
const body = [
  "医疗物资需求激增的那段时间，大量口罩、防护服和护目镜从世界各地运来，各国标准不一，质量参差不齐。",
  "集团联合十二家检测机构，在四十八小时内组建了海外物资查验专班：专家团比对各国标准，整理出一份可以直接对照使用的验收清单；",
  "各机构的海外实验室就近派员，在起运前完成资质审核、现场查验和抽样检测；物资到港后，再由国内实验室复核关键指标。",
  "每一批物资都有完整的查验记录，不合格的批次在装机之前就被拦下。",
  "这套“标准先行、源头查验、到港复核”的做法此后沉淀为联盟标准，如今也用于母婴、保健和个护商品的日常品质管理。",
].join("");

export function CooperationCase() {
  return (
    <Screen path="case2" title="合作案例">
      <article>
        <h2>守好海外医疗物资的第一道关</h2>
        <h3>集团联合十二家检测机构，在起运地完成查验</h3>
        <p>
          <img src={image("case")} alt="" />
          {body}
        </p>
      </article>
    </Screen>
  );
}
