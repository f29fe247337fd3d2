/*
 * Shows a button with a picture for each video and plays the chosen one in a dialog. A single
 * player serves all videos: `currentVideo` picks its source and `videoIsShow` both opens the
 * dialog and starts playback. The close button, the dialog's own hiding and the back handling all
 * end in `closeVideo`.
 */
import { h, useLayoutEffect, useState, View } from "../../../platform/components";
import { Modal, showToast, Video } from "../../../platform/components/widgets";
import { closeOnBack } from "../../../shared/cover-history";
import { background } from "../../background";
import { type AllianceSiteData, image } from "../site-data";

export function VideoCases({ videoList }: Pick<AllianceSiteData, "videoList">) {
  const [videoIsShow, setVideoIsShow] = useState(false);
  const [currentVideo, setCurrentVideo] = useState(0);
  // Leaves `currentVideo` alone. Resetting it would swap the player's source and lose the position
  // in the video.
  const closeVideo = () => setVideoIsShow(false);
  // Runs again just when the dialog opens or closes, and what `closeOnBack` returns serves as the
  // effect's cleanup.
  useLayoutEffect(() => closeOnBack(videoIsShow, closeVideo), [videoIsShow]);

  function openVideo(index: number) {
    setCurrentVideo(index);
    setVideoIsShow(true);
  }

  // The player is rendered while closed too, so an error is reported only when the dialog is open.
  // With no videos the source is undefined.
  return (
    <div className="alliance-videos">
      {videoList.map(({ pic }, index) => (
        <button key={index} type="button" onClick={() => openVideo(index)}>
          <View style={background(pic)} />
          <img src={image("play")} alt={`播放视频${index + 1}`} />
        </button>
      ))}
      {/* Closed, the player stays where it is, and so does its position in the video. */}
      <Modal
        visible={videoIsShow}
        label="品质案例视频"
        className="alliance-player"
        closesOnMask={false}
        onHide={closeVideo}
      >
        <button type="button" onClick={closeVideo}>
          <img src={image("close")} alt="关闭" />
        </button>
        <Video
          src={videoList[currentVideo]?.src || undefined}
          isPlaying={videoIsShow}
          style={{ width: 750, height: 400 }}
          onError={() => videoIsShow && showToast("视频暂时无法播放")}
        />
      </Modal>
    </div>
  );
}
