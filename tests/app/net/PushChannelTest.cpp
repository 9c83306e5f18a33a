// The game's client against the Socket.IO server of npm.

#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "app/net/NetworkGround.h"
#include "net/ChatStore.h"

using testing::HasSubstr;

namespace {
// Runs a Node script as a child with one end of a socket pair as its stdin and stdout. The first
// line it prints is the port it listens on; the destructor kills and reaps it.
class Peer {
public:
    explicit Peer(std::string wantedPort = "0") {
        int ends[2];
        // The copies made by dup2 don't inherit close-on-exec, so Node keeps only its stdin and
        // stdout.
        socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
        if ((process = fork()) == 0) {
            dup2(ends[1], STDIN_FILENO);
            dup2(ends[1], STDOUT_FILENO);
            execlp("node", "node", "tests/app/net/push-peer.js", wantedPort.c_str(), nullptr);
            _exit(127);
        }
        // The parent must drop its copy of the child's end. Otherwise, if node can't be started,
        // the read below would never see the end of the stream and would hang instead of leaving
        // port empty.
        close(ends[1]);
        line = ends[0];
        for (char c; read(line, &c, 1) == 1 && c != '\n';)
            port += c;
        if (port.empty())
            throw std::runtime_error("no Socket.IO server; tools/setup installs it");
    }
    ~Peer() {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        close(line);
    }

    std::string port;

private:
    pid_t process;
    int line;
};

class PushChannel : public NetworkGround {
protected:
    PushChannel() {
        ServerLink::lockStep = false;
        Record().userNickName = "토비 & co";
        // A new manager, as a new scene would have it, opens the channel when the game starts.
        SceneObject::Create("Pushes").AddComponent<SocketIOManager>();
        // The address points at the peer only while the start event opens the channel; afterwards
        // plain requests go to the scripted server again. ChatStore's listener is taken off first,
        // so it doesn't run on this event.
        HttpNetworkManager::httpServerUrl = "http://127.0.0.1:" + peer->port;
        Player().eventStartGame.RemoveAll(ChatStore::instance);
        Player().eventStartGame();
        HttpNetworkManager::httpServerUrl = server.Url();
        EXPECT_TRUE(RunUntil([] { return Channel().IsConnected(); }));
    }

    static SocketIOManager& Channel() { return *SocketIOManager::instance; }
    static void PushBack(const char* event) {
        Channel().Emit("pushBack", Json::Object({{"event", Json::Parse(event)}}));
    }
    // The answer stays null until the peer acknowledges, so the loop is run until it isn't.
    Json WhoAmI() {
        Json answer;
        Channel().EmitWithAckCallback("whoAmI", Json::Object(), [&](const Json& a) { answer = a; });
        EXPECT_TRUE(RunUntil([&] { return !answer.IsNull(); }));
        return answer;
    }

    // Optional, so that a test can end the server and start another in its place.
    std::optional<Peer> peer{std::in_place};
};
}  // namespace

TEST_F(PushChannel, SaysWhoItIsAnswersPingsAndOutlivesABadPush) {
    EXPECT_EQ(WhoAmI()["userNickName"].AsText(), "토비 & co");
    EXPECT_TRUE(RunUntil([&] { return WhoAmI()["pongs"].AsInt() >= 2; }));

    std::string room;
    Channel().eventGuildBattleRoomStart.Add(
        &Channel(), [&](int first, const std::string& key) { room = std::to_string(first) + key; });
    // The broken push goes first. Since the wait is for the last of the three, its arrival shows
    // that the channel outlived the error.
    PushBack(R"(["setUpgrades", {}])");
    PushBack(R"(["mail", {"mailIdx": 8, "title": "선물"}])");
    PushBack(R"(["guildBattleRoomStart", 7, "key"])");
    ASSERT_TRUE(RunUntil([&] { return room == "7key"; }));
    EXPECT_THAT(TakeError(), HasSubstr("updateUpgrades"));
    EXPECT_EQ(Player().mails.at(0).title, "선물");
}

TEST_F(PushChannel, ComesBackWithItsServerButNotAfterAnotherDeviceLoggedIn) {
    std::string port = peer->port;
    peer.reset();
    ASSERT_TRUE(RunUntil([] { return !Channel().IsConnected(); }));
    // The same port again, because the client goes on trying the address it knows.
    peer.emplace(port);
    ASSERT_TRUE(RunUntil([] { return Channel().IsConnected(); }));

    PushBack(R"(["duplicateConnect"])");
    Channel().Emit("hangUp", Json::Object());
    ASSERT_TRUE(RunUntil([] { return !Channel().IsConnected(); }));
    EXPECT_THAT(Notice(), HasSubstr("다른 기기에서"));
    // Watches for seven seconds of real time that no new connection is made, and stops early if
    // one is.
    double until = Clock::RealTime() + 7;
    RunUntil([&] { return Clock::RealTime() > until || Channel().IsConnected(); });
    EXPECT_FALSE(Channel().IsConnected());
}
