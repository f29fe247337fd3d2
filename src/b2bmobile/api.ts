/** A page names it in `assestsVersion.globalFooter`: the footer fetches its styles from that release's folder. */
export const footerRelease = "1.0.0";
