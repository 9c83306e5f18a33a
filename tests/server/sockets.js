// The server as a program, seen from outside by somebody else's HTTP, cipher and Socket.IO client.
// Usage: node tests/server/sockets.js PROGRAM

const assert = require('node:assert/strict');
const { spawn, spawnSync } = require('node:child_process');
const crypto = require('node:crypto');
const { once } = require('node:events');
const fs = require('node:fs');
const http = require('node:http');
const net = require('node:net');
const os = require('node:os');
const path = require('node:path');
const test = require('node:test');
const { io } = require('socket.io-client');

const program = process.argv[2];
const key = crypto.randomBytes(16), iv = 'sixteen letters!';
const env = { ...process.env, BRANNIC_WIRE_KEY: key.toString('base64'), BRANNIC_WIRE_IV: iv };

function encipher(text) {
    const cipher = crypto.createCipheriv('aes-128-cbc', key, iv);
    return Buffer.concat([cipher.update(text), cipher.final()]).toString('base64');
}

function decipher(text) {
    const cipher = crypto.createDecipheriv('aes-128-cbc', key, iv);
    return JSON.parse(Buffer.concat([cipher.update(text, 'base64'), cipher.final()]));
}

class Server {
    constructor(t) {
        this.top = fs.mkdtempSync(path.join(os.tmpdir(), 'brannic-sockets-'));
        this.folder = path.join(this.top, 'data');
        this.port = 0;
        this.toClose = [];
        t.after(async () => {
            this.toClose.forEach((close) => close());
            await this.stop('SIGKILL');
            fs.rmSync(this.top, { recursive: true });
        });
    }

    // `limits` are options of prlimit.
    async start(...limits) {
        const options = ['--data', this.folder, '--port', this.port, '--with-parent'];
        this.child = spawn('prlimit', [...limits, '--', program, ...options],
                           { env, stdio: ['pipe', 'pipe', 'inherit'] });
        this.ended = once(this.child, 'exit');
        const [line] = await once(this.child.stdout, 'data');
        this.port = /^listening on http:\/\/127\.0\.0\.1:(\d+)\n$/.exec(line)[1];
        return this;
    }

    async stop(signal) {
        this.child.kill(signal);
        return (await this.ended)[0];
    }

    // The reply, or the status when that is not 200.
    async post(action, body) {
        const request = http.request({ host: '127.0.0.1', port: this.port, path: action,
                                       method: 'POST', agent: false });
        const [response] = await once(request.end(body), 'response');
        let text = '';
        for await (const piece of response) text += piece;
        return response.statusCode === 200 ? decipher(text) : response.statusCode;
    }

    ask(player, action, body = {}) {
        return this.post(action, encipher(JSON.stringify({ ...body, ...player, buildNum: 24 })));
    }

    async login({ userId, loginKey } = {}) {
        const { userInfo } = await this.ask({}, '/newLogin', { userId, loginKey });
        return [{ userIdx: userInfo.userIdx, httpToken: userInfo.httpToken }, userInfo];
    }

    socket(space, query) {
        const socket = io(`http://127.0.0.1:${this.port}${space}`,
                          { transports: ['websocket'], query, forceNew: true, reconnectionDelay: 50 });
        this.toClose.push(() => socket.close());
        return socket;
    }

    raw(bytes) {
        const socket = net.connect(this.port, '127.0.0.1').on('error', () => {});
        this.toClose.push(() => socket.destroy());
        socket.write(bytes);
        return socket;
    }
}

const next = (socket, event) => new Promise((resolve) => socket.once(event, resolve));
const pause = (milliseconds) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const patience = { timeout: 120000 };

test('whatever is sent, the answer has status 200', patience, async (t) => {
    const server = await new Server(t).start();
    const nested = `{"a":${'['.repeat(16)}${']'.repeat(16)}}`;
    for (const body of ['', 'plain words', encipher('[1]'), encipher('{"a":'), encipher(nested),
                        encipher(`{"a":"${'x'.repeat(64 << 10)}"}`)])
        assert.equal((await server.post('/newLogin', body)).failReason, 'badRequest');
    assert.equal((await server.ask({}, '/nothing')).success, false);
    const tooLarge = server.raw('POST /x HTTP/1.1\r\nContent-Length: 4194305\r\n\r\n');
    assert.match(String(await next(tooLarge, 'data')), /^HTTP\/1.1 200/);
    for (const name of ['', ...fs.readdirSync(server.folder)])
        assert.equal(fs.statSync(path.join(server.folder, name)).mode & 0o077, 0, name);
});

test('socket.io-client gets pushes and the chat, also after a restart', patience, async (t) => {
    const server = await new Server(t).start();
    const [player, record] = await server.login();
    const stranger = server.socket('/game', { ...player, httpToken: 'guessed' });
    assert.equal((await next(stranger, 'connect_error')).message, 'unauthorized');

    const game = server.socket('/game', player), store = server.socket('/store', player);
    const connected = () => Promise.all([next(game, 'connect'), next(store, 'connect')]);
    await connected();
    const channel = { path: 'chat/kr/EN/normal', orderBy: 'time', last: 3 };
    const listen = async () => Object.values((await store.emitWithAck('listen', channel)).value);
    assert.equal((await listen()).length, 3);
    const { message } = await server.ask(player, '/chat', { chatType: 1, message: '안녕 "all"' });
    const changed = next(store, 'value');
    const line = await store.emitWithAck('push', { path: channel.path, value: { message } });
    assert.equal((await changed).value[line.key].userNickName, record.userNickName);

    const again = connected();
    await server.stop('SIGKILL');
    await server.start();
    await again;
    assert.equal((await listen()).at(-1).message, '안녕 "all"');

    await server.ask(player, '/checkEventAndNotice');
    fs.writeFileSync(path.join(server.folder, 'settings.ini'), '[gift]\ntitle = Hello');
    assert.equal((await next(game, 'mail')).title, 'Hello');

    const told = Promise.all([next(game, 'duplicateConnect'), next(game, 'disconnect')]);
    await server.login(record);
    assert.equal((await told)[1], 'io server disconnect');
});

test('connections that stall or flood hold up nobody else', patience, async (t) => {
    // So few files that the stalled connections alone would use them all.
    const server = await new Server(t).start('--nofile=200');
    const [player] = await server.login(), [flooder] = await server.login();
    const upgrade = (query) =>
        `GET /socket.io/?EIO=4&transport=websocket&${new URLSearchParams(query)} HTTP/1.1\r\n` +
        'Host: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n' +
        'Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n';
    const stalls = ['', 'POST /x HT', 'POST /x HTTP/1.1\r\nContent-Length: 4000000\r\n\r\nabc',
                    upgrade({})];
    await Promise.all(Array.from({ length: 400 }, (_, i) => next(server.raw(stalls[i % 4]), 'connect')));

    // Neither of these reads what it is sent.
    const body = encipher(JSON.stringify({ ...flooder, buildNum: 24 }));
    server.raw(`POST /powerRanking HTTP/1.1\r\nContent-Length: ${body.length}\r\n\r\n${body}`.repeat(20000));
    const frames = server.raw(upgrade(flooder));
    await once(frames, 'readable');
    const frame = (text) => Buffer.from([0x81, 0x80 | text.length, 0, 0, 0, 0, ...Buffer.from(text)]);
    frames.write(Buffer.concat([frame('40/store,'),
        ...Array(50000).fill(frame('42/store,1["listen",{"path":"chat/kr/EN/normal"}]'))]));

    for (let gold = 0; gold < 20; ++gold)
        assert.equal((await server.ask(player, '/saveGameData', { gold })).success, true);
});

// Everything is in the sockets before the server wakes, so only its own order counts.
test('a request that comes after a flood does not wait for its end', patience, async (t) => {
    const server = await new Server(t).start();
    const [player] = await server.login(), [flooder] = await server.login();
    const store = server.socket('/store', flooder);
    await next(store, 'connect');
    const { message } = await server.ask(flooder, '/chat', { chatType: 1, message: 'The end' });
    const channel = { path: 'chat/kr/EN/normal', last: 1 };
    const reader = server.socket('/store', player);
    await next(reader, 'connect');
    const request = (who, action, fields) => {
        const body = encipher(JSON.stringify({ ...fields, ...who, buildNum: 24 }));
        return `POST ${action} HTTP/1.1\r\nContent-Length: ${body.length}\r\n\r\n${body}`;
    };

    server.child.kill('SIGSTOP');
    const saves = Array.from({ length: 200 }, (_, i) => request(flooder, '/saveGameData', { powerAll: i + 1 }));
    await next(server.raw(saves.join('')), 'connect');
    for (let i = 0; i < 500; ++i) store.emit('listen', channel);
    store.emit('push', { path: channel.path, value: { message } });
    await pause(200);
    const lines = reader.emitWithAck('listen', channel);
    const profile = server.ask(player, '/getOtherUserInfo', { otherUserIdx: flooder.userIdx });
    await pause(200);
    server.child.kill('SIGCONT');
    assert.ok((await profile).otherUserInfo.power < 100);
    assert.notEqual(Object.values((await lines).value)[0].message, message);
});

test('a full disk is status 503, and loses nothing that was answered', patience, async (t) => {
    const server = await new Server(t).start('--fsize=1000000');
    const [player, record] = await server.login();
    let gold = 0, reply;
    while ((reply = await server.ask(player, '/saveGameData', { gold: gold + 1, dia: gold + 1 })).success)
        assert.ok(++gold < 1000);
    assert.equal(reply, 503);
    await server.stop('SIGKILL');
    await server.start();
    const [, kept] = await server.login(record);
    assert.deepEqual([kept.gold, kept.dia], [gold, gold]);
});

test('a request that nobody waits for is done, and the ends are clean', patience, async (t) => {
    const server = await new Server(t).start();
    const [player, record] = await server.login();
    const second = spawnSync(program, ['--data', server.folder], { env, encoding: 'utf8' });
    assert.equal(second.status, 1);
    assert.match(second.stderr, /^brannic-server: another server is using .*\n$/);

    // It finds the request and the signal at the same moment.
    await next(server.socket('/game', player), 'connect');
    server.child.kill('SIGSTOP');
    const body = encipher(JSON.stringify({ ...player, gold: 77 }));
    const last = server.raw(`POST /saveGameData HTTP/1.1\r\nContent-Length: ${body.length}\r\n\r\n${body}`);
    await next(last.end(), 'finish');
    last.destroy();
    await pause(50);
    server.child.kill('SIGTERM');
    assert.equal(await server.stop('SIGCONT'), 0);

    await server.start();
    // The end of a terminal reaches the game too, which saves first.
    server.child.kill('SIGHUP');
    assert.equal((await server.login(record))[1].gold, 77);
    server.child.stdin.end();
    assert.equal((await server.ended)[0], 0);
});
