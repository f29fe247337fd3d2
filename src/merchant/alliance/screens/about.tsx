/*
 * Holds the three screens about the alliance, each inside the shared `Screen` frame. The mission
 * and the organisation are fixed text, and the media channels come from the site data. The `path`
 * given to the frame matches the key under which the site finds the screen, and it selects the
 * styles too.
 */
import { h } from "../../../platform/components";
import { type AllianceSiteData, image } from "../site-data";
import { MailboxLine, Screen } from "./screen";

/**
 * Takes no props, though the site passes the whole data to whichever screen is open. Each
 * paragraph is one string expression, since a line break between pieces of JSX text would show as
 * a space in the Chinese.
 */
export function Mission() {
  return (
    <Screen path="about1" title="使命与愿景">
      <p>
        {"为了让消费者放心购买来自世界各地的商品，Lumeria Global携手集团旗下的跨境商店、海关技术中心以及多家第三方机构，共同发起成立了品质联盟。" +
          "联盟以标准为基础、以检测为手段，把品质管理延伸到原料、生产、仓储和售后的每一个环节。"}
      </p>
      <p>
        {"成立以来，联盟与国内外检测、检验和认证机构展开了广泛合作，共建标准，共享能力，帮助海外品牌了解并达到中国市场的要求。" +
          "我们诚挚邀请更多专业机构、监管部门和消费者组织加入，一起守护每一件进口商品的品质。"}
      </p>
    </Screen>
  );
}

/**
 * An entry without a picture still shows its title: the empty string becomes undefined, so the
 * image gets no `src`. The index is the key because titles from the data may repeat or be empty.
 */
export function MediaChannels({ erweima }: Pick<AllianceSiteData, "erweima">) {
  return (
    <Screen path="about2" title="媒体矩阵">
      <MailboxLine />
      <ul className="alliance-codes">
        {erweima.map(({ pic, title }, index) => (
          <li key={index}>
            <img src={pic || undefined} alt="二维码" />
            {title}
          </li>
        ))}
      </ul>
    </Screen>
  );
}

/**
 * Headings and labels carry their own colon and serve as keys, so a heading must be unique among
 * the groups and a label within its group. Remits appear in the order written here, which objects
 * keep for keys that aren't whole numbers.
 */
const groups = [
  {
    heading: "联盟秘书处：",
    lead: "统筹标准管理委员会、运营中心、产品中心和品牌中心的日常工作",
    remits: {
      "标准管理委员会：": "负责联盟标准的立项、评审、发布与修订。",
      "运营中心：": "负责成员招募与服务，组织联盟会议和培训。",
      "产品中心：": "把成员的专业能力建设成商家可以直接选用的服务。",
      "品牌中心：": "负责联盟的对外传播和消费者教育。",
    },
  },
  {
    heading: "技术委员会：",
    lead: "统筹三方机构专家团工作，协调各技术项目推进组工作",
    remits: {
      "专家团：": "由成员机构的专家组成，为各项目提供技术意见。",
      "正品心智推进组：": "推进商品溯源与真伪鉴别。",
      "食品安全推进组：": "跟踪各国食品法规，组织风险监测。",
      "商品质量推进组：": "制定抽检方案，推动问题商品整改。",
      "供应链质量推进组：": "开展海外工厂与供应商的实地审验。",
      "仓储质量推进组：": "规范仓储与运输中的温湿度和效期管理。",
    },
  },
];

/**
 * The chart has its size in the markup, so the browser knows its proportions before the image
 * loads. A new chart needs new numbers.
 */
export function Organisation() {
  return (
    <Screen path="about3" title="组织架构">
      <img
        className="alliance-chart"
        src={image("organisation")}
        width={2272}
        height={782}
        alt="组织架构图"
      />
      {groups.map(({ heading, lead, remits }) => (
        <section key={heading}>
          <h2>{heading}</h2>
          <p>
            <b>{lead}</b>
          </p>
          {Object.entries(remits).map(([label, remit]) => (
            <p key={label}>
              <b>{label}</b>
              {remit}
            </p>
          ))}
        </section>
      ))}
    </Screen>
  );
}
