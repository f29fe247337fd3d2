import type { StyleRecord } from "../../../platform/components";
import { globalScope } from "../../../shared/runtime";
import { isTrue } from "../../../shared/values/flags";

type ThemedPart =
  | "floorTitleBoxStyle"
  | "floorTitleTextStyle"
  | "floorTitleSubTextStyle"
  | "floorTitleIconStyle"
  | "floorPicTitlePicStyle";

interface Theme extends Partial<Record<ThemedPart, StyleRecord>> {
  floorTitleIcon?: string;
  icon?: string;
}

/** In design units. */
const defaultImageHeight = 170;

export interface FloorTitleProps {
  /** The row's id; for a title that the page places, the module's id with "-floorTitle" behind it. */
  moduleId?: string;
  pageInfo?: { theme?: Theme };
  data?: {
    /** The page placed the title; otherwise a module shows one of its own. */
    isPlatformBuildIn?: boolean;
    theme?: Theme;
    settings?: {
      floorTitle?: string;
      floorSubTitle?: string;
      floorTitlePic?: string;
      floorTitlePicEnable?: boolean | string;
      floorTitlePicHeight?: number | string;
      floorTitleLink?: string;
    };
    floorTitle?: string;
    floorSubTitle?: string;
    elevatorid?: string;
  };
}

export interface TitleContent {
  title?: string;
  subTitle?: string;
  /** Its id in the page's floor navigation. */
  elevatorid?: string;
  /** An image in place of the text. */
  imageUrl?: string;
  imageHeight?: number;
  link?: string;
}

export const isPc = () => globalScope.__detectedDevice === "pc";

/** What a title shows, whoever placed it. */
export function readTitle({ moduleId, data }: FloorTitleProps): TitleContent {
  if (!data?.isPlatformBuildIn) {
    return { title: data?.floorTitle, subTitle: data?.floorSubTitle, elevatorid: data?.elevatorid };
  }
  const settings = data.settings ?? {};
  const showsImage = isTrue(settings.floorTitlePicEnable) && !isPc();
  return {
    title: settings.floorTitle,
    subTitle: settings.floorSubTitle,
    elevatorid: moduleId,
    imageUrl: showsImage ? settings.floorTitlePic : undefined,
    imageHeight: Number.parseInt(String(settings.floorTitlePicHeight), 10) || defaultImageHeight,
    link: settings.floorTitleLink,
  };
}

/** The module's theme has a say only where the page placed the title. */
export function themeIcon({ data, pageInfo }: FloorTitleProps) {
  return (data?.isPlatformBuildIn && data.theme?.floorTitleIcon) || pageInfo?.theme?.floorTitleIcon;
}

/** A theme may restyle each part of a title; the module's theme comes before the page's. */
export function themeStyle({ data, pageInfo }: FloorTitleProps, part: ThemedPart): StyleRecord | undefined {
  return data?.theme?.[part] || pageInfo?.theme?.[part];
}
