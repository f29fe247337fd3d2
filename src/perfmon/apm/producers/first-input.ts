import { observeEntries } from "../../../shared/reporting/buffered-observers";
import { caught, debug } from "../core/log";
import type { Sdk } from "../core/sdk";

/** Reports how long the visitor's first input waited. Where the browser can't tell, the record has no value. */
export function watchFirstInput({ bus, collect }: Sdk) {
  bus.on("sdk_on_init", () => {
    let isReported = false;
    const stop = observeEntries("first-input", ({ processingStart, startTime }) => {
      if (isReported) return;
      isReported = true;
      stop?.();
      caught(() => collect("perf_fid", { fid: processingStart - startTime || undefined }));
    });
    if (!stop) collect("perf_fid", {});
  });
  debug("FID模块初始化正常");
}
