/** Every operation that pages can call before the layer is ready. */
export const operationNames = (
  "popTo setNavShare callBreezel getUtdid h5TradePay hideLoading hideTitle isLogin loadPlugins login gatx " +
  "photo popWindow pushWindow regProxy scanCode setTitle share showLoading showTitle toast tradePay app.open " +
  "audio.play audio.pause audio.resume audio.stop autoPushWindow.open autoPushWindow.close " +
  "blow.watch blow.clearWatch calendar.add calendar.remove calendar.check " +
  "contacts.get contacts.find contacts.askAuth contacts.getAuthStatus " +
  "geolocation.getCurrentPosition geolocation.watchPosition geolocation.clearWatch " +
  "network.getType network.watch network.clearWatch motion.watch motion.clearWatch " +
  "orientation.watch orientation.clearWatch shake.watch shake.clearWatch vibration.vibrate " +
  "visibility.getState visibility.watch"
).split(" ");
