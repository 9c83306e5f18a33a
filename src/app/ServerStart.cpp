/*
 * Connects the game to its server, either one started here or one named by --server. Open picks
 * the keys, gets the address and learns the server's identity, which ServerAccounts::Enter
 * receives. For its own server or a simulated run it blocks until the identity is there; otherwise
 * it leaves the address in awaited, and Await asks for it while the loading scene goes on drawing.
 * Keys must be chosen before the first question, since question and answer are encrypted with
 * them.
 */
#include "app/ServerStart.h"

#include <cstdlib>
#include <stdexcept>
#include <thread>

#include "app/HandMadeRequests.h"
#include "app/RecordStates.h"
#include "app/TableLoading.h"
#include "core/io/VnCrypto.h"
#include "engine/app/Options.h"
#include "engine/app/PlayedSession.h"
#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "net/HttpNetworkManager.h"
#include "net/LocalServer.h"
#include "net/ServerLink.h"
#include "net/SocketIOManager.h"
#include "net/requests/WebRequest.h"
#include "player/ServerAccounts.h"
#include "ui/framework/LocalizeString.h"

using namespace std::chrono_literals;

namespace {
std::string awaited;  // the address of a server that has yet to say who it is

// Both regional addresses become the same, so whichever of them is used leads to this server.
void UseServer(const std::string& address) {
    HttpNetworkManager::krHttpServerUrl = HttpNetworkManager::glHttpServerUrl = address;
}

const AtProgramLoad reset(100, [] {
    LocalServer::Stop();
    UseServer({});
    awaited.clear();
    ServerLink::lockStep = ServerLink::isShared = false;
    ServerLink::lag = ServerLag();
});

bool HasKeysInEnvironment() {
    // One variable without the other counts as no keys.
    return std::getenv("BRANNIC_WIRE_KEY") && std::getenv("BRANNIC_WIRE_IV");
}

std::string JoinOtherServer(std::string address) {
    if (!address.starts_with("http://") && !address.starts_with("https://"))
        throw std::runtime_error("--server needs an address such as http://127.0.0.1:8080");
    // Keys drawn here would not be that server's.
    if (!HasKeysInEnvironment() && !exists(DataFolder::Path() / "wire.key"))
        throw std::runtime_error(
            "--server needs that server's keys: set BRANNIC_WIRE_KEY and BRANNIC_WIRE_IV, or copy "
            "its wire.key into the folder of --data");
    VnCrypto::UseKeysOf(DataFolder::Path());
    while (address.ends_with('/'))
        address.pop_back();
    return address;
}

std::string StartOwnServer(const Options& options, const std::string& record) {
    std::filesystem::path folder = DataFolder::Path();
    std::vector<std::string> arguments;
    if (options.Simulated())
        arguments.push_back("--follow");
    if (!options.serverSettings.empty())
        arguments.insert(arguments.end(), {"--settings", options.serverSettings});
    if (!record.empty()) {
        auto file = Resources::File("records/" + record + ".json");
        if (!file)
            throw std::runtime_error("no player's record \"" + record + "\"");
        arguments.insert(arguments.end(), {"--record", *file});
        // Somebody else's record keeps away from the user's own progress.
        if (options.data.empty() && !options.Simulated()) {
            // The record file demo.json gets the folder records/demo below the data folder.
            folder /= "records" / file->stem();
            create_directories(folder);
            // They know no language yet, or not the one that was asked for.
            const std::string language = Preferences::GetString("__language__");
            // The language had to be read before this, because from here on Preferences works on
            // the record's own folder.
            Preferences::Use(folder / "preferences");
            if (!options.language.empty() || !Preferences::HasKey("__language__"))
                Preferences::SetString("__language__", language);
        }
    }
    // The folder may have changed above; game and server must both get the final one, or their
    // keys would differ.
    VnCrypto::UseKeysOf(folder);
    return LocalServer::Start(folder, std::move(arguments));
}

WebRequest AskForIdentity(const std::string& address) {
    const Json question = HttpNetworkManager::WithEnvelope({}, 0);
    return {address + "/getServerIdentity", VnCrypto::Encrypt(question.Text()).value_or("")};
}

// Empty for a server that is older than the question.
std::string IdentityIn(const std::string& answer, const std::string& address) {
    Json reply;
    // With the wrong keys the answer doesn't decrypt, or yields something other than a JSON
    // object. Either way the code goes on to blame the keys.
    if (Json::TryParse(VnCrypto::Decrypt(answer).value_or(""), reply) && reply.IsObject())
        return GetFieldString(reply, "identity");
    std::string keys = HasKeysInEnvironment() ? "BRANNIC_WIRE_KEY and BRANNIC_WIRE_IV"
                                              : (DataFolder::Path() / "wire.key").string();
    throw std::runtime_error(keys + " does not fit the server at " + address +
                             ": take the wire.key of that server's folder");
}

// A server that is started together with the game may need a moment.
std::string WaitForIdentity(const std::string& address) {
    // Each round sends a new request, and waiting for its answer counts against the same ten
    // seconds. Only a failed transfer is repeated: an answer that the keys don't fit throws from
    // IdentityIn at once.
    for (auto deadline = ServerLink::Time::now() + 10s; ServerLink::Time::now() < deadline;
         std::this_thread::sleep_for(100ms))
        if (WebRequest transfer = AskForIdentity(address);
            transfer.WaitUntil(deadline) && transfer.result == WebResult::Success)
            return IdentityIn(transfer.text, address);
    throw std::runtime_error("no game server answers at " + address);
}

// False when the player can only leave.
bool EnterAwaited(const std::string& answer) {
    try {
        ServerAccounts::Enter(IdentityIn(answer, awaited));
        // Reached only when neither call above has thrown. After a failure the address stays, so
        // Awaited() goes on naming the server.
        awaited.clear();
        return true;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        TableLoading::ShowObstacle(LC("이 게임의 열쇠는 서버와 맞지 않습니다."), error.what());
        return false;
    }
}
}  // namespace

void ServerStart::Open(const Options& options, const std::string& record) {
    std::string address =
        options.server.empty() ? StartOwnServer(options, record) : JoinOtherServer(options.server);
    ServerLink::lockStep = options.Simulated();
    ServerLink::isShared = !options.server.empty();
    // A simulated run waits here even for another server, so its identity is known before the game
    // begins. A player's game opens at once and leaves the waiting to Await.
    if (options.server.empty() || options.Simulated())
        ServerAccounts::Enter(WaitForIdentity(address));
    else
        awaited = address;
    UseServer(address);
    // The seed and the life are added up to start the random numbers: seed 7 gives 7 for life 0
    // and 8 for life 1, so a repeated run draws the same lags.
    ServerLink::lag = {options.lag, options.lag ? 60 : 0,
                       Random(options.seed + uint64_t(options.life))};
    RecordStates::Offer();
    HandMadeRequests::Offer();
    PlayedSession::Offer("push.connected", [] {
        return SocketIOManager::instance && SocketIOManager::instance->IsConnected() ? "1" : "0";
    });
    PlayedSession::OfferStep("servercrash", [](const std::vector<std::string>&) {
        LocalServer::Kill();
        return true;
    });
    // One number sets both bounds, so "lag 200" makes least and most 200, while "lag 50 200" sets
    // them apart. A step without a number throws.
    PlayedSession::OfferStep("lag", [](const std::vector<std::string>& words) {
        ServerLink::lag.least = std::stoi(words.at(0));
        ServerLink::lag.most = std::stoi(words.back());
        return true;
    });
}

// Empty means that no server is being waited for; LoadingSceneComponent checks this every frame
// until it is done.
const std::string& ServerStart::Awaited() { return awaited; }

// Returns at once when nothing is awaited. Otherwise it asks again and again, with half a second
// between a failed request and the next, until EnterAwaited has cleared the address.
Routine ServerStart::Await() {
    constexpr double pause = .5, patience = 10;
    while (!awaited.empty()) {
        WebRequest transfer = AskForIdentity(awaited);
        // A line that has died meanwhile would stay silent for much longer.
        const double end = Clock::RealTime() + patience;
        co_await Until([&] { return transfer.IsDone() || Clock::RealTime() > end; });
        // Asking again can't help against keys that don't fit. The routine then waits on a
        // condition that never comes true, so whatever follows it doesn't start.
        if (transfer.result != WebResult::Success)
            co_await Seconds(pause, ClockKind::real);
        else if (!EnterAwaited(transfer.text))
            co_await Until([] { return false; });
    }
}
