// A fake of the site-analytics SDK: it runs the commands of `statora_queue` and posts each record as JSON.
(() => {
  const meta = {};
  const subscribers = { statoraReady: [], setMetaInfo: [] };
  let isReady = false;

  const operations = {
    "statora.setMetaInfo"(key, value) {
      // The new value is stored before the subscribers run, so one that runs a command at once
      // already sees it. Appending with `statora.appendMetaInfo` tells no subscriber.
      meta[key] = value;
      for (const subscriber of subscribers.setMetaInfo) subscriber(key, value);
    },
    "statora.appendMetaInfo"(key, value) {
      meta[key] = { ...meta[key], ...value };
    },
    "statora.statora_pubsub.subscribe"(topic, subscriber) {
      subscribers[topic].push(subscriber);
      if (isReady && topic === "statoraReady") subscriber("complete");
    },
    "statora.record"(event, kind, properties) {
      // Later spreads win: a property given with the record replaces the global property of the
      // same name.
      const record = { event, kind, user: meta._user_id, ...meta.globalproperty, ...properties };
      navigator.sendBeacon(
        `//${meta["statora-rhost-v"]}/events?appkey=${meta.appKey}`,
        JSON.stringify(record),
      );
    },
  };

  const run = ({ action, arguments: args }) => operations[action](...args);
  window.statora_queue ||= [];
  const waiting = statora_queue.splice(0);
  // From here a pushed command runs at once and is not stored. The waiting ones run next, in their
  // old order, before anyone hears of readiness.
  statora_queue.push = run;
  waiting.forEach(run);
  isReady = true;
  for (const subscriber of [...subscribers.statoraReady]) subscriber("complete");
  if (meta["statora-waiting"] !== "MAN") operations["statora.record"]("pv", "OTHER", { url: location.href });
})();
