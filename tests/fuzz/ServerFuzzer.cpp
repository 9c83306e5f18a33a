// Requests and frames of three players, a line each: the player's digit, then "/path {body}",
// "+SECONDS", "?query", or a frame. Besides a crash or a hang it is a fault when an action fails
// inside, when a save is refused, or when the player can't log in afterwards.

#include <cstdlib>
#include <ranges>

#include "engine/base/Log.h"
#include "server/ServerGround.h"

using namespace server;

namespace {
void Insist(bool condition, std::string_view what) {
    if (!condition) {
        std::fprintf(stderr, "FAULT: %.*s\n", int(what.size()), what.data());
        std::abort();
    }
}

struct Table {
    Table() {
        Log::SetSink([](LogLevel level, std::string_view text) {
            Insist(level < LogLevel::error && text.find("database says") == text.npos, text);
        });
        ground.WriteSettings("[world]\nplayers = 12\nguilds = 2");
        for (size_t seat = 0; seat < 3; ++seat)
            SitDown(seat);
    }

    void SitDown(size_t seat) {
        ground.game->hub.Forget(peers[seat]);
        peers[seat] = {};
        Insist(ground.Login(guests[seat])["success"].AsBool(), "a login was refused");
        ground.Connect(guests[seat], peers[seat]);
    }

    void Request(size_t seat, std::string_view line) {
        std::string_view path = line.substr(0, line.find(' ')), text = line.substr(path.size());
        Json body;
        if (!Json::TryParse(text, body) || !body.IsObject()) {
            ground.game->Answer(path, text);
            return;
        }
        Json reply = ground.Ask(guests[seat], path, body, text.ends_with(' '));
        Insist(Json::TryParse(reply.Text(), body) && body.IsObject(), "a reply can't be read");
        Insist(path != "/saveGameData" || reply["success"].AsBool(), "a save was refused");
    }

    void Play(std::string_view line) {
        size_t seat = uint8_t(line[0]) % 3;
        line.remove_prefix(1);
        if (line.starts_with('/'))
            Request(seat, line);
        else if (line.starts_with('+'))
            ground.Later(std::strtol(std::string(line.substr(1, 5)).c_str(), nullptr, 10));
        else if (line.starts_with('?'))
            QueryValue(line, "httpToken");
        else
            ground.game->hub.Receive(peers[seat], line);
        for (size_t other = 0; other < 3; ++other) {
            peers[other].frames.clear();
            if (peers[other].closed)
                SitDown(other);
        }
    }

    // In memory, because waiting for a disk finds nothing.
    ServerGround ground{"/dev/shm"};
    Guest guests[3];
    FakePeer peers[3];
};
}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // A fresh folder now and then, so that the numbers in the seeds mean somebody again.
    static std::unique_ptr<Table> table;
    static int runs = 0;
    if (runs++ % 200 == 0)
        table = std::make_unique<Table>();
    std::string_view text(reinterpret_cast<const char*>(data), size);
    for (auto line : std::views::split(text, '\n'))
        if (!line.empty())
            table->Play({line.begin(), line.end()});
    table->SitDown(size % 3);
    return 0;
}
