import { Fragment, h, useLayoutEffect, useRef, useState, View } from "../../../platform/components";
import { readList, type Texts } from "../page-data";
import { recordClick } from "../tracking";
import { Picture, SubTitle } from "./common";
import { Icon } from "./icon";

const videoMembers = ["video1", "video2", "subTitle", "subDesc1", "subDesc2"] as const;

type FeatureVideoProps = Texts<(typeof videoMembers)[number]>;
type Feature = Texts<"title" | "desc" | "icon" | "href"> & FeatureVideoProps;

export const Features = ({ features, keyType = "" }: { features: unknown; keyType?: string }) => (
  <div className="chmz-mod-features" data-spm={`features-${keyType}`}>
    {readList(features, "title", "desc", "icon", "href", ...videoMembers).map((feature) =>
      feature.href ? <LinkFeature {...feature} /> : <VideoFeature {...feature} />,
    )}
  </div>
);

const Heading = ({ title, desc, icon }: Feature) => (
  <Fragment>
    <b className="feature-title">{title}</b>
    <span className="feature-desc">
      {icon && <Picture src={icon} />}
      {desc}
    </span>
  </Fragment>
);

const LinkFeature = (feature: Feature) => (
  <a className="feature-item feature-head" href={feature.href}>
    <Heading {...feature} />
    <Icon name="arrowRight" />
  </a>
);

function VideoFeature(feature: Feature) {
  const [isOpen, setOpen] = useState(false);

  function toggle() {
    // Reports are set up for this spelling.
    recordClick("featureToogle", `isOpen=${!isOpen}`);
    setOpen(!isOpen);
  }

  // A tap anywhere on the item counts. The button's clicks, also those of the keyboard, bubble up to it.
  return (
    <View className={isOpen ? "feature-item feature-item-active" : "feature-item"} onClick={toggle}>
      <button type="button" className="feature-head" aria-expanded={isOpen}>
        <Heading {...feature} />
        <Icon name="unfold" />
      </button>
      <FeatureVideo {...feature} isOpen={isOpen} />
    </View>
  );
}

/** A video that can't play leaves its area empty; the texts say the same. */
const play = (video: HTMLVideoElement | null) => video?.play().catch(() => {});

/** Plays the start video once, and then the loop video for as long as it is open. */
function FeatureVideo({ isOpen, ...feature }: FeatureVideoProps & { isOpen: boolean }) {
  const start = useRef<HTMLVideoElement>(null);
  const loop = useRef<HTMLVideoElement>(null);
  const [isLooping, setLooping] = useState(false);

  useLayoutEffect(() => {
    if (!isOpen) return;
    loop.current?.load();
    play(start.current);
    return () => {
      start.current?.pause();
      loop.current?.pause();
      setLooping(false);
    };
  }, [isOpen]);

  function startLooping() {
    if (!isOpen) return;
    setLooping(true);
    play(loop.current);
  }

  // Phones start a video without a tap only if it is muted.
  const common = { muted: true, playsInline: true, preload: isOpen ? "auto" : "none" } as const;
  return (
    <div className="feature-body">
      <SubTitle title={feature.subTitle} desc1={feature.subDesc1} desc2={feature.subDesc2} />
      <div className="video-warp">
        <video
          {...common}
          ref={start}
          className="feature-video-start"
          hidden={!isOpen || isLooping}
          onEnded={startLooping}
        >
          <source src={feature.video1} type="video/mp4" />
        </video>
        <video {...common} ref={loop} className="feature-video" hidden={!isOpen || !isLooping} loop>
          <source src={feature.video2} type="video/mp4" />
        </video>
        <div className="video-line" />
      </div>
    </div>
  );
}
