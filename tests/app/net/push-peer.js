// Somebody else's Socket.IO server for the game's client to talk to. It prints its port, and ends
// when its input does.
const { createServer } = require("http");
const { Server } = require("socket.io");

const http = createServer();
const io = new Server(http, { transports: ["websocket"], pingInterval: 200, pingTimeout: 5000 });

io.of("/game").on("connection", (socket) => {
    let pongs = 0;
    socket.conn.on("heartbeat", () => ++pongs);
    socket.on("whoAmI", (_, answer) => answer({ ...socket.handshake.query, pongs }));
    socket.on("pushBack", ({ event }) => socket.emit(...event));
    socket.on("hangUp", () => socket.conn.close());
});

http.listen(Number(process.argv[2]), "127.0.0.1", () => console.log(http.address().port));
process.stdin.on("end", () => process.exit()).resume();
