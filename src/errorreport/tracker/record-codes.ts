/** The kinds of record that the tracker and its plugins make. */
export const recordCodes = { scriptError: 1, apiCall: 2, pageTiming: 3, resource: 4, pluginFailure: 12 };
