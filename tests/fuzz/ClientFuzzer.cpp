// Whatever a server might say to the running game. Each line of an input is one message: after "R"
// a reply, after "L" the reply to a login, after "B" the bytes of a body as they stand; any other
// line is a frame of the push channel or of the chat store.

#include <ranges>

#include "app/net/ScriptedServer.h"
#include "data/GameConst.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "grounds/StageGround.h"
#include "net/ChatStore.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "net/SocketIOManager.h"
#include "net/push/SocketIOClient.h"
#include "net/requests/ReplySections.h"

namespace {
class Target : StageGround {
public:
    Target() {
        Log::SetSink([](LogLevel, std::string_view) {});
        SetUp();
        GameConst::ConstInit();
    }

    void Hear(std::string_view input) {
        // Inputs pile up in the player's state, but not for ever.
        if (heard++ % 200 == 0 || !User::instance || !User::staticUserInfo)
            Begin();
        for (auto line : std::views::split(input, '\n') | std::views::take(8))
            HearLine({line.begin(), line.end()});
        HttpNetworkManager::instance->isFinishedNetwork = false;
        Loop::Run(0.04);
    }

private:
    void TestBody() override {}

    void Begin() {
        Open();
        SceneObject& network = SceneObject::Create("Network");
        network.AddComponent<HttpNetworkManager>();
        network.AddComponent<GameSaveDataManager>();
        network.AddComponent<SocketIOManager>();
        network.AddComponent<ChatStore>();
        ServerLink::lockStep = true;
        game.onEvent = std::bind_front(&SocketIOManager::OnPush, SocketIOManager::instance.Get());
        store.onEvent = [](const std::string&, const Json::List& arguments) {
            ChatStore::instance->OnValueChanged(ChatType::guild, arguments.at(0)["value"]);
        };
    }

    void HearLine(std::string_view line) {
        Json reply;
        if (line.starts_with('B')) {
            Answer("/ask", {.reply = {}, .raw = std::string(line.substr(1))});
        } else if (line.starts_with('L') && Json::TryParse(line.substr(1), reply)) {
            Answer("/newLogin", {reply});
        } else if (line.starts_with('R') && Json::TryParse(line.substr(1), reply)) {
            HearReply(reply);
        } else {
            game.OnFrame(line);
            store.OnFrame(line);
        }
    }

    // Sections alone need no trip over the wire, which is a hundred times slower.
    void HearReply(const Json& reply) {
        if (reply.Has("failReason") || reply.Has("success"))
            return Answer("/saveGameData", {reply});
        try {
            ReplySections::Apply(reply);
        } catch (const std::exception&) {
        }
    }

    void Answer(const std::string& path, ScriptedServer::Answer answer) {
        HttpNetworkManager& network = *HttpNetworkManager::instance;
        ScriptedServer server;
        server.Script(path, std::move(answer));
        network.isFinishedNetwork = false;
        HttpNetworkManager::httpServerUrl = HttpNetworkManager::glHttpServerUrl = server.Url();
        if (path == "/newLogin")
            User::instance->LoadGame();
        else if (path == "/saveGameData")
            User::instance->AddInt("dia", 1);
        else
            network.ReqInfo(path);
        Loop::Run(path == "/newLogin" ? 0.7 : 0.06);
        while (network.WaitingRequests() > 0)
            Loop::Run(0.02);
        HttpNetworkManager::httpServerUrl.clear();
        // A login begins a game, of which a scene has only one.
        if (path == "/newLogin")
            Begin();
    }

    SocketIOClient game{"", "/game", {}}, store{"", "/store", {}};
    int heard = 0;
};
}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static Target& target = *new Target;
    target.Hear({reinterpret_cast<const char*>(data), size});
    return 0;
}
