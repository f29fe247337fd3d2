import { element } from "../../../shared/markup";

/** Notices iOS's question whether to open the app: the question takes the focus from a hidden field. */
export default class AppAlertDetector {
  constructor(onAlert: () => void) {
    const probe = element("input", {
      type: "text",
      id: `detector_blur_${Date.now()}`,
      value: "123",
      style: "position:absolute;top:-100px",
    });
    document.body.appendChild(probe).focus();
    probe.addEventListener(
      "blur",
      () => {
        onAlert();
        probe.remove();
      },
      { once: true },
    );
  }
}
