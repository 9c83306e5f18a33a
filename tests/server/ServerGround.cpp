/*
 * Runs a whole game server in a scratch folder and speaks to it as a game would, without sockets.
 * Requests pass through Ask, which adds the guest's credentials and reports the delivery; Login
 * fills the Guest that later calls need. Time moves when Later is called.
 */
#include "server/ServerGround.h"

#include "engine/res/Resources.h"

namespace server {

ScratchFolder::ScratchFolder(const std::filesystem::path& in)
    : path(in / ("brannic-server-" + RandomHex(6))) {
    std::filesystem::create_directories(path);
}

ScratchFolder::~ScratchFolder() { std::filesystem::remove_all(path); }

// The folder is declared first and the server last, so the path exists before the options copy it,
// and the server is gone before the folder is deleted.
ServerGround::ServerGround(const std::filesystem::path& in)
    : folder(in),
      options{.data = folder.path, .follow = true},
      now(ParseDate("2026-01-05 12:00").value()) {
    Restart();
}

void ServerGround::Restart() {
    // The old server must release the database before the new one opens it. If the constructor
    // throws, game stays empty.
    game.reset();
    game = std::make_unique<GameServer>(options);
    Later(0);
}

void ServerGround::Later(Time seconds) { game->Follow(DateText(now += seconds)); }

void ServerGround::WriteSettings(const std::string& text) {
    WriteWholeFile(folder.path / "settings.ini", text);
    game->Tick();
}

Json ServerGround::Ask(const Guest& guest, std::string_view path, Json body, bool lost) {
    body.Set("userIdx", guest.userIdx).Set("httpToken", guest.token);
    if (!body.Has("buildNum"))
        body.Set("buildNum", 24);
    GameServer::Reply reply = game->Answer(path, body.Text(), number, heard);
    game->Sent(reply, !lost);
    return reply.json;
}

Json ServerGround::Login(Guest& guest, Json body) {
    body.Set("userId", guest.userId).Set("loginKey", guest.loginKey);
    if (!body.Has("language"))
        body.Set("language", "KO");
    Json reply = Ask(guest, "/newLogin", body);
    // A refused login has no userInfo, and the guest then keeps the old credentials.
    if (const Json& record = reply["userInfo"]; record.IsObject())
        guest = {record["userIdx"].AsInt(), record["httpToken"].AsText(), record["userId"].AsText(),
                 record["loginKey"].AsText()};
    return reply;
}

Guest ServerGround::NewGuest() {
    Guest guest;
    Login(guest);
    Ask(guest, "/checkEventAndNotice");
    return guest;
}

Json ServerGround::Record(const Guest& guest) { return Ask(guest, "/getRecord")["userInfo"]; }

void ServerGround::Connect(const Guest& guest, FakePeer& peer) {
    game->hub.Open(peer,
                   "/socket.io/?EIO=4&transport=websocket&userIdx=" +
                       std::to_string(guest.userIdx) + "&httpToken=" + guest.token,
                   0);
    game->hub.Receive(peer, "40/game,");
    game->hub.Receive(peer, "40/store,");
}

}  // namespace server
