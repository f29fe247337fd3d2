import { h, useLayoutEffect, useRef, type ViewProps } from "..";
import { hostElement } from "../view";

export interface VideoProps extends ViewProps {
  src?: string;
  poster?: string;
  /** A change starts or pauses it; in between, the visitor has the controls. */
  isPlaying?: boolean;
}

/** A player with the browser's controls. It fetches nothing before it plays. */
export function Video({ isPlaying, ...props }: VideoProps) {
  const player = useRef<HTMLVideoElement>(null);

  useLayoutEffect(() => {
    const video = player.current;
    if (!video) return;
    if (!isPlaying) return video.pause();
    if (video.error) video.load();
    // Refused or interrupted, it stays paused under its controls. A broken source fires "error".
    video.play().catch(() => {});
  }, [isPlaying, props.src]);

  return h(hostElement("video"), {
    controls: true,
    playsInline: true,
    preload: "none",
    ...props,
    ref: player,
  });
}
