import { accountPages } from "./account-pages";
import { appOpen } from "./app-open";
import { audio } from "./audio";
import { autoPushWindow } from "./auto-push-window";
import { gateway } from "./gateway";
import { motion } from "./motion";
import { network } from "./network";
import { position } from "./position";
import { scanCode } from "./scan-code";
import { shake } from "./shake";
import { share } from "./share";
import { toast } from "./toast";
import { unavailable } from "./unavailable";
import { vibration } from "./vibration";
import { visibility } from "./visibility";
import { windows } from "./windows";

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
  position,
  vibration,
  audio,
  motion,
  shake,
  visibility,
  autoPushWindow,
  unavailable,
];
