#pragma once

#include <memory>

#include "server/GameServer.h"

namespace server {

// A folder of its own that goes away with this object.
struct ScratchFolder {
    explicit ScratchFolder(
        const std::filesystem::path& in = std::filesystem::temp_directory_path());
    ScratchFolder(const ScratchFolder&) = delete;
    ~ScratchFolder();

    std::filesystem::path path;
};

// A game as the server knows it after a login.
struct Guest {
    int userIdx = 0;
    std::string token, userId, loginKey;
};

// The far end of a WebSocket; it keeps what it is sent.
struct FakePeer final : Peer {
    void Send(std::string frame) override { frames.push_back(std::move(frame)); }
    void Close() override { closed = true; }

    std::vector<std::string> frames;
    bool closed = false;
};

// A game server without sockets, whose clock starts on Monday, 2026-01-05, at noon.
class ServerGround {
public:
    explicit ServerGround(const std::filesystem::path& in = std::filesystem::temp_directory_path());

    void Restart();  // all that it held in memory is gone
    void Later(Time seconds);
    void WriteSettings(const std::string& text);

    // The envelope is added to the body; the reply counts as delivered unless it is `lost`.
    Json Ask(const Guest& guest, std::string_view path, Json body = Json::Object(),
             bool lost = false);
    Json Ask(const Guest& guest, std::string_view path, const char* body, bool lost = false) {
        return Ask(guest, path, Json::Parse(body), lost);
    }
    // Makes an account for a guest who has none. Returns the reply.
    Json Login(Guest& guest, Json body = Json::Object());
    Guest NewGuest();                 // logged in, and past its first "/checkEventAndNotice"
    Json Record(const Guest& guest);  // as it is saved now

    // Opens a connection and joins both namespaces.
    void Connect(const Guest& guest, FakePeer& peer);

    ScratchFolder folder;
    Options options;
    Time now;
    // Of the next requests, and the last answer heard before them; empty: those of an old game.
    std::string number, heard;
    std::unique_ptr<GameServer> game;
};

}  // namespace server
