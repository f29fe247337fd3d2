/*
 * Lays out the first screen: banner, fixed tiles, video cases, partner logos and service cards,
 * from top to bottom. It takes three lists of the site data and hands each to the component that
 * draws it, while the tiles and the partners don't depend on the data. It keeps no state itself.
 */
import { h, View } from "../../../platform/components";
import { background } from "../../background";
import { type AllianceSiteData, image } from "../site-data";
import { BannerCarousel } from "./banner-carousel";
import { PartnerSlider } from "./partner-slider";
import { QualityCards } from "./quality-cards";
import { VideoCases } from "./video-cases";

/**
 * `icon` ends up in a file name: "standards" is drawn from `tile-standards.svg`. `name` is also
 * the key in the list, so it has to be unique.
 */
const tiles = [
  { icon: "standards", name: "行业标准", description: "国别化标准，定制推优标准，风险管控禁限售项目标准" },
  { icon: "services", name: "专业服务", description: "测试，验证，审核，售后，咨询，培训等" },
  {
    icon: "upgrade",
    name: "品质升级",
    description: "原材料选择咨询，基于商品特性的物流仓储咨询，选品卖点验证等",
  },
  { icon: "ecosystem", name: "生态共创", description: "售前售中售后全链路专业技术共建" },
];

export function AllianceHome({
  banner,
  videoList,
  quality,
}: Pick<AllianceSiteData, "banner" | "videoList" | "quality">) {
  // The headings don't depend on the data. Without banner entries the carousel takes no space, but
  // without videos or quality entries the heading stays with nothing under it. The page title is
  // in the `h1`, so the sections start at `h2`.
  return (
    <div>
      <h1 className="alliance-unseen">Lumeria Global 品质联盟</h1>
      <BannerCarousel banner={banner} />
      <View className="alliance-section" style={background(image("section"))}>
        <h2>更多元的品质矩阵</h2>
        <ul className="alliance-tiles">
          {tiles.map(({ icon, name, description }) => (
            <li key={name}>
              <img src={image(`tile-${icon}`)} alt="" />
              <h3>{name}</h3>
              <p>{description}</p>
            </li>
          ))}
        </ul>
      </View>
      <div className="alliance-section">
        <h2>更优秀的品质案例</h2>
        <VideoCases videoList={videoList} />
      </div>
      <div className="alliance-partners">
        <h2 lang="en">partners</h2>
        <PartnerSlider />
      </div>
      <div className="alliance-section">
        <h2>更全面的品质服务</h2>
        <QualityCards quality={quality} />
      </div>
    </div>
  );
}
