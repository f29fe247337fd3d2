import { element } from "../../../shared/markup";

/** Notices iOS's question whether to open the app: the question takes the focus from a hidden field. */
export default class AppAlertDetector {
  private readonly probe = element("input", {
    type: "text",
    id: `detector_blur_${Date.now()}`,
    value: "123",
    // Safari zooms in on smaller text.
    style: "position:absolute;top:-100px;font-size:16px",
  });

  constructor(onAlert: () => void) {
    document.body.appendChild(this.probe).focus();
    this.probe.onblur = ({ relatedTarget }) => {
      this.stop();
      // Focus that moves within the page, as to the next tap's field, wasn't taken by the system.
      if (!relatedTarget) onAlert();
    };
  }

  stop() {
    this.probe.onblur = null;
    this.probe.remove();
  }
}
