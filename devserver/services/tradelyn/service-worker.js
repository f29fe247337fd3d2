// Shows what the push vendor delivers, and leads to the inbox.
self.addEventListener("push", (event) => {
  const { title = "Tradelyn", body } = event.data?.json().notification ?? {};
  event.waitUntil(self.registration.showNotification(title, { body }));
});

self.addEventListener("notificationclick", (event) => {
  event.notification.close();
  event.waitUntil(self.clients.openWindow("/pxoHistory"));
});
