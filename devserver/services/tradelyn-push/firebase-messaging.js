// Browsers under test can't subscribe with a real push service, so the vendor's fake hands out the token.
window.firebase.messaging = () => {
  const { project } = window.firebase;
  let publicKey;
  let onRefresh;
  return {
    usePublicVapidKey(key) {
      publicKey = key;
    },
    onTokenRefresh(listener) {
      onRefresh = listener;
    },
    async getToken() {
      if (Notification.permission !== "granted") throw new Error("messaging/permission-blocked");
      await navigator.serviceWorker.ready;
      const body = JSON.stringify({ apiKey: project.apiKey, publicKey, token: localStorage.pushToken });
      const response = await fetch("//fcmregistrations.googleapis.com/v1/registrations", {
        method: "POST",
        body,
      });
      if (!response.ok) throw new Error("messaging/token-subscribe-failed");
      localStorage.pushToken = (await response.json()).token;
      return localStorage.pushToken;
    },
    /** Not the vendor's: lets a test end the token's life. */
    expireToken() {
      localStorage.removeItem("pushToken");
      onRefresh();
    },
  };
};
