import { audio } from "./audio";
import { gateway } from "./gateway";
import { accountPages } from "./navigation/account-pages";
import { appOpen } from "./navigation/app-open";
import { autoPushWindow } from "./navigation/auto-push-window";
import { windows } from "./navigation/windows";
import { network } from "./network";
import { scanCode } from "./scan-code";
import { geolocation } from "./sensors/geolocation";
import { motion } from "./sensors/motion";
import { shake } from "./sensors/shake";
import { share } from "./share";
import { toast } from "./toast";
import { unavailable } from "./unavailable";
import { vibration } from "./vibration";
import { visibility } from "./visibility";

/** What browsers do where no app has an implementation of its own. */
export const webOperations = [
  appOpen,
  toast,
  windows,
  accountPages,
  scanCode,
  gateway,
  share,
  network,
  geolocation,
  vibration,
  audio,
  motion,
  shake,
  visibility,
  autoPushWindow,
  unavailable,
];
