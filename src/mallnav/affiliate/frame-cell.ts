// The cell that holds all others.
import "./cell-runtime";

window.define?.(
  "mv/frame",
  [],
  () =>
    class Frame extends Zontiv.View {
      override render() {
        this.endUpdate();
      }
    },
);
