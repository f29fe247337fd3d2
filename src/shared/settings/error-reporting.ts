/** Takes the error reporters' records. */
export const statisticsLogHost = "stat.orvqlog.com";
