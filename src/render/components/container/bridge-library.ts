/** Has the loader fetch the app container's bridge library; false when it can't be had. */
export const loadBridgeLibrary = () =>
  new Promise<boolean>((resolve) => {
    if (!window.require) return resolve(false);
    window.require(["@orvq/mui-mvndq-breezel/index"], {
      success: () => resolve(true),
      error: () => resolve(false),
    });
  });
