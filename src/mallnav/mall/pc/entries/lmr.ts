/*
 * Creates the one state object that the bar's modules import and add to. `Global` holds the shared
 * event target's methods, with `trigger` and `off` as second names for `fire` and `detach`.
 */
import { eventTarget } from "../../../../platform/tessel/event-target";
import { initialState, type MallEvents, type MallState } from "../../common/state";

export interface PcState extends MallState {
  /** Elements that the bar has found, for page modules. */
  elCont: Partial<
    Record<
      "bodyEl" | "siteNavElem" | "loginInfo" | "snMessageCont" | "snMessage" | "snMsgText",
      HTMLElement | null
    >
  >;
  Global: MallEvents & { trigger: MallEvents["fire"]; off: MallEvents["detach"] };
}

const LMR: PcState = {
  ...initialState(),
  elCont: {},
  Global: { ...eventTarget, trigger: eventTarget.fire, off: eventTarget.detach },
};

export default LMR;
