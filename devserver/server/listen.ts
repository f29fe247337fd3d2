import { once } from "node:events";
import { createServer as createHttpServer, type IncomingMessage, type ServerResponse } from "node:http";
import { createServer as createHttpsServer } from "node:https";
import { createServer, type Socket } from "node:net";
import type { Certificate } from "./certificate.ts";

export type Listener = Awaited<ReturnType<typeof listen>>;

/** The first byte of a TLS connection. No HTTP method starts with it. */
const tlsHandshake = 0x16;

/**
 * Serves HTTP and HTTPS on the same port. Local host names carry their port, so only this way does a URL
 * without a scheme work on pages of both kinds.
 */
export async function listen(
  port: number,
  networkInterface: string,
  { key, cert }: Certificate,
  serve: (incoming: IncomingMessage, outgoing: ServerResponse) => Promise<void>,
) {
  const onRequest = (incoming: IncomingMessage, outgoing: ServerResponse) =>
    serve(incoming, outgoing).catch((error) => {
      // A page that closes in the middle of its upload is nothing to report.
      if (incoming.errored === error) return;
      const report = error instanceof Error ? error.stack : String(error);
      console.error(report);
      if (!outgoing.headersSent) outgoing.writeHead(500, { "content-type": "text/plain; charset=utf-8" });
      outgoing.end(report);
    });
  const http = createHttpServer(onRequest);
  const https = createHttpsServer({ key, cert }, onRequest);

  const sockets = new Set<Socket>();
  const server = createServer({ noDelay: true }, (socket) => {
    sockets.add(socket);
    socket.on("close", () => sockets.delete(socket));
    socket.on("error", () => socket.destroy());
    socket.once("data", (firstBytes: Buffer) => {
      socket.pause().unshift(firstBytes);
      if (firstBytes[0] === tlsHandshake) https.emit("connection", socket);
      else {
        http.emit("connection", socket);
        socket.resume();
      }
    });
  });
  await once(server.listen(port, networkInterface), "listening");
  const address = server.address();

  return {
    port: typeof address === "object" && address ? address.port : port,
    connections: () => sockets.size,
    async close() {
      const closed = new Promise((resolve) => server.close(resolve));
      for (const socket of sockets) socket.destroy();
      await closed;
    },
  };
}
