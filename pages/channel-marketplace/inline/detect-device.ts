const phone = "(max-width: 767px), (max-height: 500px) and (pointer: coarse)";

/**
 * A first screen from the server is made for one device. A phone that is unfolded becomes another one, for which the
 * pipeline lays the page out anew.
 */
export default function detectDevice() {
  const detect = () => {
    window.__detectedDevice = matchMedia(phone).matches ? "phone" : "pc";
  };
  detect();
  addEventListener("resize", detect);
}
