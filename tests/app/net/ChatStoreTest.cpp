// The chat store against the game's own server.

#include "net/ChatStore.h"

#include <fcntl.h>
#include <unistd.h>

#include "app/BattleStart.h"
#include "engine/app/Options.h"
#include "engine/base/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "grounds/GameGround.h"
#include "net/HttpNetworkManager.h"
#include "net/LocalServer.h"
#include "net/SocketIOManager.h"
#include "player/User.h"

namespace {
// Holds the server's database as another program does that writes to it.
class HeldDatabase {
public:
    // The file must exist already, so the server has to have opened its database before. Writing
    // access is needed for a write lock.
    HeldDatabase() : file(open((DataFolder::Path() / "server.db-shm").c_str(), O_RDWR)) {
        // The byte by which SQLite's writers keep each other out.
        struct flock writer = {
            .l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = 120, .l_len = 1, .l_pid = 0};
        // Waits for a writer that is just at work instead of failing. Such locks do not conflict
        // within one process, so this holds up a server that runs in a process of its own.
        EXPECT_EQ(fcntl(file, F_SETLKW, &writer), 0);
    }
    // A copy would close the same descriptor a second time.
    HeldDatabase(const HeldDatabase&) = delete;
    // Closing the file also gives up the lock, so the end of the scope lets the server write
    // again.
    ~HeldDatabase() { close(file); }

private:
    int file;
};

class Chatting : public GameGround {
protected:
    // The clock's factor is set to 0 after the login has had its two seconds, since from then on
    // the fight should stand still.
    Chatting() {
        Options options;
        options.headless = Clock::simulated = true;
        BattleStart::LogIn(options);
        Run(2);
        Clock::SetFactor("test", 0);
    }
    ~Chatting() override {
        Loop::Restart();
        Clock::simulated = false;
    }

    // A line takes two steps: the server is asked over HTTP, then the store sends the line itself.
    // With intoADeadLine the server dies between them, so the request has been answered but the
    // line meets a lost connection.
    static void Say(ChatType channel, const std::string& message, bool intoADeadLine = false) {
        const UserInfo& me = *Player().userInfo;
        HttpNetworkManager::instance->ReqInfo(
            "/chat", Json::Object({{"chatType", int(channel)}, {"message", message}}));
        Run(0.2);
        if (intoADeadLine)
            LocalServer::Kill();
        if (channel == ChatType::guild)
            ChatStore::instance->SendGuildMessage(1, me.userNickName, "", -1, message, me.userIdx,
                                                  me.guildIdx);
        else
            ChatStore::instance->SendChat(1, me.userNickName, "", -1, message, me.userIdx);
        Run(9);  // the server allows no more
    }
    static std::string LastLine(ChatType channel) {
        const auto& lines = ChatStore::instance->chats[int(channel)];
        return lines.empty() ? "" : lines.back().userNickName + ": " + lines.back().message;
    }
    // True for exactly one such line, so a line that is doubled after a reconnection fails as
    // well. False therefore means none or several.
    static bool WasSaid(ChatType channel, const std::string& message) {
        const auto& lines = ChatStore::instance->chats[int(channel)];
        return std::ranges::count(lines, message, &Chat::message) == 1;
    }

    // As a member it exists before the constructor's body logs in and outlasts the restart of the
    // loop in the destructor.
    DataFolder folder{{}};
};
}  // namespace

TEST_F(Chatting, LinesComeBackAlsoAfterTheServerWasLost) {
    Say(ChatType::normal, "hello");
    EXPECT_TRUE(WasSaid(ChatType::normal, "hello"));
    LocalServer::Kill();
    Run(1);
    Say(ChatType::normal, "again");
    EXPECT_TRUE(WasSaid(ChatType::all, "hello") && WasSaid(ChatType::all, "again"));
    Say(ChatType::normal, "anybody?", true);
    // The line above went to a dead server. After one more request and some time it must be there,
    // once.
    HttpNetworkManager::instance->ReqInfo("/checkServerTime");
    Run(9);
    EXPECT_TRUE(WasSaid(ChatType::all, "anybody?"));
}

TEST_F(Chatting, WhatIsAskedWhileTheDatabaseIsHeldIsAskedAgain) {
    const UserInfo& me = *Player().userInfo;
    Say(ChatType::normal, "hello");
    HttpNetworkManager::instance->ReqInfo(
        "/chat", Json::Object({{"chatType", int(ChatType::normal)}, {"message", "anybody?"}}));
    // Lets the request through before the lock is taken, so that the sending of the line is what
    // meets the held database.
    Run(0.2);
    {
        HeldDatabase held;
        ChatStore::instance->SendChat(1, me.userNickName, "", -1, "anybody?", me.userIdx);
        Player().eventStartGame();  // listens to the channels
        Run(1);
        EXPECT_TRUE(WasSaid(ChatType::normal, "hello"));
        EXPECT_FALSE(WasSaid(ChatType::normal, "anybody?"));
    }
    // The lock is gone with the scope. Both lines must now stand there once: asking again may
    // neither lose nor double them.
    Run(5);
    EXPECT_TRUE(WasSaid(ChatType::normal, "hello") && WasSaid(ChatType::normal, "anybody?"));
}

TEST_F(Chatting, AMaintenanceThatPassesDuringTheIntroLeavesTheChatToTheGame) {
    SocketIOManager::instance->DisposeSocketIO();  // it opens after the intro
    // The first round starts a maintenance at 11:00, and the second replaces the settings by a
    // mere comment, which ends it.
    for (const char* settings : {"[maintenance]\nfrom = 2026-01-05 11:00", "# over"}) {
        WriteWholeFile(DataFolder::Path() / "settings.ini", settings);
        HttpNetworkManager::instance->ReqInfo("/checkEventAndNotice", Json::Object());
        Run(3);
    }
    // Errors logged during the maintenance are accepted; the count starts anew for the chat that
    // follows.
    errorsBefore = Log::ErrorCount();
    Player().eventStartGame();
    Run(1);
    Say(ChatType::normal, "hello");
    EXPECT_TRUE(WasSaid(ChatType::normal, "hello"));
}

TEST_F(Chatting, TheGuildsChannelComesAndGoesWithTheGuild) {
    HttpNetworkManager& network = *HttpNetworkManager::instance;
    network.ReqInfo("/setUpGuild", Json::Object({{"guildName", "Owls"}, {"guildDesc", "Hoot"}}));
    Run(0.2);
    Say(ChatType::guild, "hoot");
    // The store's line carries the colour around the text, so comparisons in this channel have to
    // include it.
    EXPECT_EQ(LastLine(ChatType::guild), "Tobi: <color=#ACFFA0>hoot</color>");
    // The "<3" opens no tag, and must survive the stripping of tags.
    Say(ChatType::guild, "thank you <3");
    EXPECT_EQ(LastLine(ChatType::guild), "Tobi: <color=#ACFFA0>thank you <3</color>");
    network.ReqInfo("/destroyGuild", Json::Object({{"guildIdx", Player().userInfo->guildIdx}}))
        .ThenAlways([](const Json&) { Player().SetGuildInfo(nullptr); });
    Run(0.2);
    EXPECT_EQ(LastLine(ChatType::guild), "");
    // Leaving the guild clears its lines from the combined channel too, not just from its own.
    EXPECT_FALSE(WasSaid(ChatType::all, "<color=#ACFFA0>hoot</color>"));
}
