/*
 * Checks the requests that leave the page, with `fetch` replaced so that nothing reaches the
 * network.
 */
import { afterEach, expect, test, vi } from "vitest";
import { trackPoint } from "./track-point";
import { fetchWithTimeout } from "./track-request";

afterEach(() => vi.restoreAllMocks());

test("a point needs a project and a name, and its values arrive whole", () => {
  const send = vi.spyOn(window, "fetch").mockResolvedValue(new Response());
  // The empty name must send nothing, which the single expected call below proves.
  trackPoint("site", "");
  trackPoint("site", "slow", undefined, "/a?b=1#c");
  expect(send.mock.calls).toEqual([
    [
      expect.stringMatching(
        /\/default\/track\?APIVersion=0.6.0&project=site&env=dev&point=slow&p1=&p2=%2Fa%3Fb%3D1%23c$/,
      ),
      expect.objectContaining({ keepalive: true }),
    ],
  ]);
});

test("a request that hangs and one that fails are told apart", async () => {
  // The first promise never settles, so only the 1 ms timer can end that request. The second
  // rejects by itself and must surface as a "NetworkError" with its message kept.
  vi.spyOn(window, "fetch")
    .mockReturnValueOnce(new Promise(() => {}))
    .mockRejectedValueOnce(new TypeError("refused"));
  await expect(fetchWithTimeout("/a", { timeout: 1 })).rejects.toThrow("fetch('/a') timeout after 1ms");
  await expect(fetchWithTimeout("/a", {})).rejects.toMatchObject({
    name: "NetworkError",
    message: "refused",
  });
});
