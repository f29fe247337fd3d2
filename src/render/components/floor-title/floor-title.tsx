/*
 * Draws a module's heading as an image or as text between two icons, with styles chosen by device
 * and then overridden by the themes. On mount, a title placed by the platform registers to be
 * hidden, while a module's own title is announced to the window and withdrawn on unmount. Both
 * kinds report when they come into and go out of view.
 */
import {
  type AppearEvent,
  h,
  type StyleRecord,
  useLayoutEffect,
  useState,
  View,
} from "../../../platform/components";
import { fireWindowEvent } from "../../../platform/window-events";
import { globalScope } from "../../../shared/runtime";
import { Picture } from "../picture";
import { TrackerLink } from "../tracker-link";
import { registerTitle } from "./hide-registry";
import { type FloorTitleProps, readTitle, themeStyle } from "./title-content";
import { pcStyles, phoneStyles, withoutFlexbox } from "./title-styles";

/** One level below the page's own title. */
const heading = { role: "heading", "aria-level": 2 } as const;

/** The heading above a module of a page: text between two icons, or an image. */
export function FloorTitle(props: FloorTitleProps) {
  const { moduleId, data } = props;
  const isPc = globalScope.__detectedDevice === "pc";
  const lacksFlexbox = "ActiveXObject" in globalScope;
  const { title, subTitle, elevatorid, iconUrl, imageUrl, imageHeight, link } = readTitle(props, isPc);
  const [isHidden, setHidden] = useState(false);

  // Runs once per mount, so a later change of moduleId or data is neither registered nor
  // announced.
  useLayoutEffect(() => {
    if (data?.isPlatformBuildIn) {
      // The registry knows plain module ids, so "a-floorTitle" registers as "a". What
      // registerTitle returns serves as the effect's cleanup.
      return registerTitle(String(elevatorid).replace(/-floorTitle$/, ""), () => setHidden(true));
    }
    const detail = { moduleId, titleData: data };
    fireWindowEvent("customTitleCreated", detail);
    return () => fireWindowEvent("customTitleRemoved", detail);
  }, []);

  // Must stay below the hooks, which have to run on every render.
  if (isHidden) return null;

  const deviceStyles = isPc ? pcStyles : phoneStyles;
  const styles = lacksFlexbox ? withoutFlexbox(deviceStyles) : deviceStyles;
  const id = `pcom-floor-title-${elevatorid}`;
  const barStyle = { ...styles.bar, ...themeStyle(props, "floorTitleBoxStyle") };
  const appearHandlers = {
    onAppear: ({ detail }: AppearEvent) => fireWindowEvent("floor-title-appear", { elevatorid, ...detail }),
    onDisappear: ({ detail }: AppearEvent) =>
      fireWindowEvent("floor-title-disappear", { elevatorid, ...detail }),
  };

  if (imageUrl) {
    // Without a link the bar is a plain box.
    const Bar = link ? TrackerLink : View;
    // The image height is spread after the theme's styles in both places, so a theme can change
    // the image's width but not its height. The appear handlers sit on the inner box here, and on
    // the bar itself for a text title.
    return (
      <Bar id={id} href={link || undefined} style={{ ...barStyle, height: imageHeight }}>
        <View {...heading} {...appearHandlers}>
          <Picture
            source={{ uri: imageUrl }}
            alt={title}
            style={{ width: 750, ...themeStyle(props, "floorPicTitlePicStyle"), height: imageHeight }}
          />
        </View>
      </Bar>
    );
  }

  // extraStyle comes last, so the right icon stays mirrored even if the theme sets a transform.
  const icon = (extraStyle?: StyleRecord) => (
    <Picture
      source={{ uri: iconUrl }}
      aria-hidden="true"
      alt=""
      style={{ ...styles.icon, ...themeStyle(props, "floorTitleIconStyle"), ...extraStyle }}
    />
  );
  // With flexbox this is false, and spreading it adds nothing. Without it, a title on its own is
  // pushed down by 8 and one above a subtitle by 0.
  const margin = lacksFlexbox && { marginTop: subTitle ? 0 : 8 };
  // With a subtitle, the taller height is applied after the theme's box style and wins over a
  // height set there; without one, the theme's height stands.
  return (
    <View id={id} style={{ ...barStyle, ...(subTitle && styles.heightWithSubTitle) }} {...appearHandlers}>
      {icon()}
      <View style={styles.textBlock}>
        <View
          {...heading}
          style={{ ...styles.title, ...themeStyle(props, "floorTitleTextStyle"), ...margin }}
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
