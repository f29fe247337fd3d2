// The standard title: text between two icons, or an image.
import { h, View } from "../../../platform/components";
import { floorTitleIcon } from "../../../shared/settings/images";
import { Picture } from "../picture";
import { TrackerLink } from "../tracker-link";
import { createFloorTitle } from "./floor-title";
import { iconBar } from "./icon-bar";
import { type FloorTitleProps, isPc, themeIcon, themeStyle } from "./title-content";
import { centred, forThisBrowser, heading, type TitleStyles, textBlock, whiteText } from "./title-styles";

/**
 * Sizes are bare numbers, apart from the line heights in rpx. A subtitle changes only the bar,
 * from 62 to 94.
 */
const phoneStyles: TitleStyles = {
  bar: { ...centred, width: 750, height: 62 },
  textBlock: { ...textBlock, paddingLeft: 40, paddingRight: 40 },
  title: { ...whiteText, fontSize: 36, lineHeight: "48rpx", fontWeight: "bold" },
  subTitle: { ...whiteText, fontSize: 24, lineHeight: "32rpx" },
  icon: { width: 90, height: 36 },
  withSubTitle: { bar: { height: 94 } },
};

/**
 * Sizes are px strings, unlike the phone's. A subtitle raises the bar from 108px to 132px.
 */
const pcStyles: TitleStyles = {
  bar: { ...centred, width: "990px", height: "108px" },
  textBlock: { ...textBlock, height: "93px", paddingLeft: "36px", paddingRight: "36px" },
  title: { ...whiteText, fontSize: "45px", lineHeight: "63px", fontWeight: "bold" },
  subTitle: { ...whiteText, fontSize: "26px", lineHeight: "40px" },
  icon: { width: "150px", height: "65px" },
  withSubTitle: { bar: { height: "132px" } },
};

export const FloorTitle = createFloorTitle((content, props: FloorTitleProps) => {
  // In content from readTitle an image has a height: "240px" gives 240, while "0" or a missing
  // setting gives 170. It is spread after the theme's styles below, so no theme can change it.
  const { title, imageUrl, imageHeight: height, link, id, appearHandlers } = content;
  // Chosen while rendering, not when the module loads.
  const styles = forThisBrowser(isPc() ? pcStyles : phoneStyles);
  if (!imageUrl) {
    // The first non-empty icon wins: the module theme's if the page placed the title, the page
    // theme's floorTitleIcon, its general icon, then the default.
    const iconUrl = themeIcon(props) || props.pageInfo?.theme?.icon || floorTitleIcon;
    return iconBar(content, props, { styles, iconUrl, hasAria: true });
  }
  const Bar = link ? TrackerLink : View;
  return (
    <Bar
      id={id}
      href={link || undefined}
      style={{ ...styles.bar, ...themeStyle(props, "floorTitleBoxStyle"), height }}
    >
      <View {...heading} {...appearHandlers}>
        <Picture
          source={{ uri: imageUrl }}
          alt={title}
          style={{ width: 750, ...themeStyle(props, "floorPicTitlePicStyle"), height }}
        />
      </View>
    </Bar>
  );
});

export default FloorTitle;
