import { type AppearEvent, h, useLayoutEffect, useState, View } from "../../../platform/components";
import { Picture } from "../picture";
import { TrackerLink } from "../tracker-link";
import { enterTitle } from "./hide-registry";
import { pcLook, phoneLook, withoutFlexBoxes } from "./looks";
import { type FloorTitleProps, readTitle, themeStyle } from "./title-record";

/** The heading above a module of a page: text between two signs, or a picture. */
export function FloorTitle(props: FloorTitleProps) {
  const { moduleId, data } = props;
  const page = (typeof window === "undefined" ? {} : window) as { __detectedDevice?: string };
  const isPc = page.__detectedDevice === "pc";
  const isOldBrowser = "ActiveXObject" in page;
  const { title, subTitle, elevatorid, icon, picture, pictureHeight, link } = readTitle(props, isPc);
  const [isHidden, setHidden] = useState(false);

  useLayoutEffect(() => {
    if (data?.isPlatformBuildIn) {
      return enterTitle(String(elevatorid).replace(/-floorTitle$/, ""), () => setHidden(true));
    }
    const detail = { moduleId, titleData: data };
    announce("customTitleCreated", detail);
    return () => announce("customTitleRemoved", detail);
  }, []);

  if (isHidden) return null;

  const look = isOldBrowser ? withoutFlexBoxes(isPc ? pcLook : phoneLook) : isPc ? pcLook : phoneLook;
  const id = `pcom-floor-title-${elevatorid}`;
  const barStyle = { ...look.bar, ...themeStyle(props, "floorTitleBoxStyle") };
  const sight = {
    onAppear: ({ detail }: AppearEvent) => announce("floor-title-appear", { elevatorid, ...detail }),
    onDisappear: ({ detail }: AppearEvent) => announce("floor-title-disappear", { elevatorid, ...detail }),
  };

  if (picture) {
    const height = { height: pictureHeight };
    const Bar = link ? TrackerLink : View;
    return (
      <Bar id={id} href={link || undefined} style={{ ...barStyle, ...height }}>
        <View {...sight}>
          <Picture
            source={{ uri: picture }}
            alt={title}
            style={{ width: 750, ...themeStyle(props, "floorPicTitlePicStyle"), ...height }}
          />
        </View>
      </Bar>
    );
  }

  const sign = (mirrored?: object) => (
    <Picture
      source={{ uri: icon }}
      aria-hidden="true"
      alt=""
      style={{ ...look.icon, ...themeStyle(props, "floorTitleIconStyle"), ...mirrored }}
    />
  );
  const margin = isOldBrowser && { marginTop: subTitle ? 0 : 8 };
  return (
    <View id={id} style={{ ...barStyle, ...(subTitle && look.heightWithSubTitle) }} {...sight}>
      {sign()}
      <View style={look.textBlock}>
        <View style={{ ...look.title, ...themeStyle(props, "floorTitleTextStyle"), ...margin }}>{title}</View>
        {subTitle && (
          <View style={{ ...look.subTitle, ...themeStyle(props, "floorTitleSubTextStyle") }}>{subTitle}</View>
        )}
      </View>
      {sign({ transform: "scaleX(-1)" })}
    </View>
  );
}

function announce(name: string, detail: object) {
  window.dispatchEvent(new CustomEvent(name, { detail }));
}
