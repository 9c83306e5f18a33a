// With 1,000 players in 40 guilds in one database every action takes under 20 ms, and a save under
// 5 ms beyond the disk's own sync. The folder lies in memory so that the sync is left out; it is
// measured beside them. Times include the cipher.

#include <benchmark/benchmark.h>

#include <chrono>

#include "core/io/VnCrypto.h"
#include "engine/res/Resources.h"
#include "engine/text/Format.h"
#include "server/ServerGround.h"

using namespace server;

namespace {
// 1,000 players in groups of 25 make the 40 guilds. The first index is what a new database gives
// to the first guild founded here; joining relies on it.
constexpr int playerCount = 1000, guildSize = 25, firstGuildIdx = 13;

// Makes the fields of a save: numbered places that all hold the same sword, and numbered quests.
// Only the counts matter, as they set the size of the body.
Json ItemsAndQuests(int items, int quests) {
    Json::Fields keys;
    for (int place = 0; place < items; ++place)
        keys.push_back({Format("ei_{0}", place),
                        R"({"uniqueId":"sword2","count":1,"level":7,"modifies":[1.5,2.25]})"});
    for (int quest = 0; quest < quests; ++quest)
        keys.push_back({Format("quest_q{0}", quest), R"({"level":3,"count":12})"});
    return Json::FromFields(keys);
}

// A server with its whole population, built through the same requests that players send. The
// guests stay in the order of their making, so the first of them is the one with the big save.
struct Crowd : ServerGround {
    Crowd() : ServerGround("/dev/shm") {
        // Has to come before the first request, and the cipher in Measure uses the same keys.
        VnCrypto::UseKeysOf(folder.path);
        for (int i = 0; i < playerCount; ++i) {
            const Guest& guest = guests.emplace_back(NewGuest());
            // The first player gets 400 items and 300 quests, the others 60 and 40. Measure acts
            // as the first, so the actions meet the largest save.
            Ask(guest, "/saveGameData",
                ItemsAndQuests(i == 0 ? 400 : 60, i == 0 ? 300 : 40)
                    .Set("powerAll", 1000.0 + i)
                    .Set("power5", 900.0 + i)
                    .Set("guildCoin", 1'000'000)
                    .Set("clearedChapterNum", 10200));
            // Every 25th player founds a guild and the 24 after him join it, so the founder must
            // come first. Player 60 joins 13 + 60 / 25 = 15, which player 50 founded.
            if (i % guildSize == 0)
                Ask(guest, "/setUpGuild",
                    Json::Object({{"guildName", Format("Guild {0}", i)}, {"guildDesc", "Hello"}}));
            else
                Ask(guest, "/joinGuild",
                    Json::Object({{"guildIdx", firstGuildIdx + i / guildSize}}));
        }
    }
    std::vector<Guest> guests;
};

Crowd& TheCrowd() {
    // Built on the first call and shared by all benchmarks. What one action changes is still there
    // for the next.
    static Crowd crowd;
    return crowd;
}

// Each turn comes 11 seconds after the last, so no ranking is ever taken from the cache.
void Measure(benchmark::State& state, std::string_view path, const Json& body) {
    Crowd& crowd = TheCrowd();
    Guest& guest = crowd.guests.front();
    for (auto _ : state) {
        crowd.Later(11);
        // Adds the cipher's share by hand: the body is encrypted and decrypted here, and the reply
        // encrypted below.
        benchmark::DoNotOptimize(VnCrypto::Decrypt(*VnCrypto::Encrypt(body.Text())));
        // A login goes its own way and doesn't send the body, though the body's cipher is still
        // counted.
        Json reply = path == "/newLogin" ? crowd.Login(guest) : crowd.Ask(guest, path, body);
        benchmark::DoNotOptimize(VnCrypto::Encrypt(reply.Text()));
        // Each turn replaces the label, so it tells how the last one ended. A refused action may
        // have cost less than one that went through.
        state.SetLabel(reply["success"].AsBool() ? "" : "refused");
    }
}

// One body serves all actions; each reads the fields that it knows.
const char* const anyBody = R"({"productId":"changeEvent_10","type":"attack","uniqueId":"arcade",
    "unit":1,"count":1,"buffIdx":0,"otherUserIdx":1002,"otherGuildIdx":14,"blockUserIdx":1003,
    "rank":1,"chatType":1,"message":"Hello","newNickName":"Tobi","couponCode":"BRANNIC",
    "mailAddress":"a@b.c","firebaseId":"f","gdpr":true,"defenseNum":3,"notice":"Welcome",
    "array":[["1","소환","영웅","","","",0,0,1,1,0,0,"토비, 레온",0]]})";

void DiskSync(benchmark::State& state) {
    // Not placed in /dev/shm like the crowd's folder, as the sync is what is measured here.
    ScratchFolder folder;
    for (auto _ : state)
        WriteWholeFile(folder.path / "page", std::string(4096, 'x'));
}
}  // namespace

int main(int count, char** arguments) {
    auto add = [](const std::string& name, auto run) {
        benchmark::RegisterBenchmark(name.c_str(), run)
            ->Unit(benchmark::kMillisecond)
            ->Iterations(20);
    };
    // Builds the crowd before anything is timed; otherwise the first action would bear the cost.
    TheCrowd();
    add("the disk's sync", DiskSync);
    add("a save after 50 summons", [](benchmark::State& state) {
        Measure(state, "/saveGameData", ItemsAndQuests(50, 10).Set("dia", 5).Set("gold", 7));
    });
    // Registering only stores the lambda, which runs after this loop is over. The pointer is
    // therefore captured by value.
    for (const Action* action : AllActions())
        add(std::string(action->path), [action](benchmark::State& state) {
            // The shared body has no fields of a save, so saving gets a small one of its own.
            Measure(state, action->path,
                    action->path == "/saveGameData" ? Json::Object({{"gold", 7}})
                                                    : Json::Parse(anyBody));
        });
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
