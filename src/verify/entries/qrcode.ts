/*
 * Puts the QR code constructor on the window, where other scripts find it.
 */
import { QRCode } from "../page/qr-code";

window.QRCode = QRCode;
