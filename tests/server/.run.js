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
test('nested', {timeout: 110000}, async (t) => {
  const server = await new Server(t).start();
  const [player, record] = await server.login();
  const kinds = {
    deep: JSON.stringify({...player, buildNum:24}).slice(0,-1) + ',"x":[' + Array(7000).fill('['.repeat(200)+']'.repeat(200)).join(',') + ']}',
    flat: JSON.stringify({...player, buildNum:24}).slice(0,-1) + ',"x":[' + Array(1400000).fill('0').join(',') + ']}',
    objects: JSON.stringify({...player, buildNum:24}).slice(0,-1) + ',"x":[' + Array(400000).fill('{"a":0}').join(',') + ']}',
    inner: JSON.stringify({...player, buildNum:24, ...Object.fromEntries(Array.from({length:20},(_,i)=>['ei_'+i, '['.repeat(70000)])) }),
    inner2: JSON.stringify({...player, buildNum:24, ...Object.fromEntries(Array.from({length:9000},(_,i)=>['ei_'+i, '['.repeat(150)+']'.repeat(150)])) }),
    keys: JSON.stringify({...player, buildNum:24, ...Object.fromEntries(Array.from({length:200000},(_,i)=>['k'+i, 0])) }),
  };
  for (const [name, text] of Object.entries(kinds)) for (const path of ['/saveGameData','/newLogin','/checkUpdate']) {
    const body = encipher(text);
    let start = performance.now();
    const r = await server.post(path, body).catch(e=>e.message);
    const one = performance.now()-start;
    start = performance.now();
    const all = Array.from({length:10},()=>server.post(path, body).catch(e=>0));
    await pause(50);
    let worst=0;
    for (let i=0;i<5;i++){ const s=performance.now(); await server.ask(player,'/saveGameData',{gold:i}); worst=Math.max(worst,performance.now()-s);}
    await Promise.all(all);
    console.log(name, path, (body.length/1e6).toFixed(1)+'MB', 'one', one|0, 'other save waits', worst|0, 'ms', JSON.stringify(r).slice(0,80));
  }
});
