/*
 * Builds a title bar from an icon, a text block and the same icon mirrored. The caller passes in
 * the styles and the icon's URL. The bar, the icons and the title text take their base style
 * first, then the theme's, then the room for a subtitle, and a later spread wins over an earlier
 * one.
 */
import { h, type StyleRecord, View } from "../../../platform/components";
import { Picture } from "../picture";
import type { Title } from "./floor-title";
import { type FloorTitleProps, themeStyle } from "./title-content";
import { heading, lacksFlexbox, type TitleStyles } from "./title-styles";

interface IconBarOptions {
  styles: TitleStyles;
  iconUrl: string;
  /** Tells screen readers what is the heading and what is ornament. */
  hasAria?: boolean;
}

/** The text of a title between two icons. */
export function iconBar(
  { title, subTitle, id, appearHandlers }: Title,
  props: FloorTitleProps,
  { styles, iconUrl, hasAria }: IconBarOptions,
) {
  // Empty without a subtitle. With one, phoneStyles raises the bar from 62 to 94, even over a
  // theme's own height.
  const room = (subTitle && styles.withSubTitle) || {};
  const icon = (extraStyle?: StyleRecord) => (
    <Picture
      source={{ uri: iconUrl }}
      aria-hidden={hasAria && "true"}
      alt=""
      style={{ ...styles.icon, ...themeStyle(props, "floorTitleIconStyle"), ...room.icon, ...extraStyle }}
    />
  );
  // Where there is flexbox this is false, and spreading it adds nothing.
  const margin = lacksFlexbox() && { marginTop: subTitle ? 0 : 8 };
  return (
    <View
      id={id}
      style={{ ...styles.bar, ...themeStyle(props, "floorTitleBoxStyle"), ...room.bar }}
      {...appearHandlers}
    >
      {icon()}
      <View style={{ alignItems: "center", ...styles.textBlock }}>
        <View
          {...(hasAria && heading)}
          style={{ ...styles.title, ...themeStyle(props, "floorTitleTextStyle"), ...room.title, ...margin }}
        >
          {title}
        </View>
        {subTitle && (
          <View style={{ ...styles.subTitle, ...themeStyle(props, "floorTitleSubTextStyle") }}>
            {subTitle}
          </View>
        )}
      </View>
      {icon({ transform: "scaleX(-1)" })}
    </View>
  );
}
