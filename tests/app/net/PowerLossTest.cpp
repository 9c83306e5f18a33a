// A new player earns while game and server are killed at random moments. BRANNIC_LIVES says how
// many times.

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <iostream>
#include <random>
#include <thread>

#include "app/BattleStart.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/app/Program.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "net/HttpNetworkManager.h"
#include "net/LocalServer.h"
#include "player/User.h"

using namespace std::chrono_literals;

namespace {
// What the player has. Each find brings a die, two tickets and a material together; gold comes from
// the fight.
struct Purse {
    // The reader in the TEST replays these moments in order: loaded is told once per life, earned
    // after each find, and answered carries the purse as it stood when the request was queued, not
    // when the reply came.
    enum class Moment { loaded, earned, answered } moment = Moment::loaded;
    int userIdx = 0, dice = 0, tickets = 0, materials = 0;
    int64_t gold = 0;
};

// The game's process. It tells its purse whenever that changes, and whenever the server has
// answered a request that went behind the save of it.
class Earner {
public:
    // Runs in the forked child and leaves through _exit, so the child never returns into the test
    // runner it was copied from.
    [[noreturn]] static void Live(const std::string& folder, int pipe, int seed) {
        Log::SetSink([](LogLevel level, std::string_view text) {
            if (level >= LogLevel::error)
                std::cerr << text << "\n";
        });
        Earner earner(pipe, seed);
        Loop::Add(Loop::Phase::events, [&] { earner.Frame(); });
        Program::Game game;
        game.start = [&](const Options& options) {
            BattleStart::LogIn(options, "new-player");
            // The handler only sets a flag, since little else is allowed inside a signal handler;
            // Frame polls it and quits in the ordinary way.
            signal(SIGUSR1, [](int) { closing = 1; });
            // The stop wakes the waitpid with WUNTRACED in EndLife, which then sends SIGCONT.
            raise(SIGSTOP);  // the test counts its moments from here
        };
        _exit(Program::Run({"--headless", "--speed", "max", "--data", folder}, game));
    }

private:
    Earner(int pipe, int seed) : pipe(pipe), random(unsigned(seed)) {}

    // Takes the first entry that can't be equipped. The result of the search is dereferenced
    // unchecked, so the table must hold such an entry.
    static const EquipmentCsvData& Material() {
        return **std::ranges::find_if_not(EquipmentCsvData::list, &EquipmentCsvData::IsEquipable);
    }

    Purse Now(Purse::Moment moment) const {
        const UserInfo& info = *User::instance->userInfo;
        return {moment,
                info.userIdx,
                info.dice,
                info.moonTicket,
                User::instance->GetNonEquipableEquipmentCount(Material().uniqueId),
                info.gold};
    }
    // Purse holds plain numbers only, so its bytes can be written as they are. What write has
    // taken stays in the file when the process is killed a moment later. A short write ends the
    // game with code 3, which EndLife reports as not closed well.
    void Tell(Purse purse) const {
        if (write(pipe, &purse, sizeof purse) != sizeof purse)
            _exit(3);
    }

    void Frame() {
        if (!User::instance || !User::instance->started)
            return;
        // The loaded purse has to be told before the first find of this life, or the comparison
        // with the last life would count new dice.
        if (!std::exchange(begun, true))
            Tell(Now(Purse::Moment::loaded));
        // About one frame in ten. All three gains fall in the same frame, so a save that tore them
        // apart would break tickets == 2 * dice at the next login.
        if (random() % 10 == 0) {
            User::instance->AddInt("dice", 1);
            User::instance->AddInt("moonTicket", 2);
            User::instance->PickEquipment(Material(), 1);
            Tell(Now(Purse::Moment::earned));
        }
        // The purse is copied when the request is made, so finds made while it is under way aren't
        // claimed as answered. The limit of ten keeps requests from piling up while the server is
        // dead.
        HttpNetworkManager& network = *HttpNetworkManager::instance;
        if (random() % 30 == 0 && network.WaitingRequests() < 10)
            network.ReqInfo("/checkServerTime")
                .ThenAlways(
                    [this, purse = Now(Purse::Moment::answered)](const Json&) { Tell(purse); });
        // Waiting for the first die means that a life which closes well has something to keep; the
        // last check of the test relies on it.
        if (closing && User::instance->userInfo->dice > 0)
            AppEvents::Quit();
    }

    static inline volatile sig_atomic_t closing = 0;
    int pipe;
    std::mt19937 random;
    bool begun = false;
};

// Reads the first child of the process's main thread from /proc. Without a child, or when the
// process is gone, the answer is 0.
pid_t ServerOf(pid_t game) {
    pid_t child = 0;
    std::string id = std::to_string(game);
    std::ifstream("/proc/" + id + "/task/" + id + "/children") >> child;
    return child;
}

// The order matters: the test turns life % 4 into one of these. In window the game is only asked
// to close.
enum class End { window, game, server, both };

// On a busy machine every moment would otherwise lie before the login, where nothing is at stake.
void AwaitEarnings(int told) {
    // Three purses are the loaded one and at least two that followed it. After 10,000 tries of 2
    // ms, some 20 seconds, the wait gives up and the life goes on.
    constexpr off_t purses = 3;
    struct stat file{};
    for (int tries = 0; tries < 10'000 && file.st_size < purses * off_t(sizeof(Purse)); ++tries) {
        std::this_thread::sleep_for(2ms);
        fstat(told, &file);
    }
}

// Answers whether the game closed by itself and well.
bool EndLife(pid_t game, End end, int told, std::mt19937& random) {
    // Up to 0.3 seconds, in steps of a microsecond.
    auto pause = [&] { std::this_thread::sleep_for(random() % 300'000 * 1us); };
    int status = 0;
    waitpid(game, &status, WUNTRACED);
    if (!WIFSTOPPED(status))
        return false;
    kill(game, SIGCONT);
    // One life in four skips the wait, so that some kills still fall into the login.
    if (random() % 4 != 0)
        AwaitEarnings(told);
    pause();
    // The server must be looked up while the game lives, for afterwards it is no longer listed as
    // its child. The check for > 0 matters: kill with 0 would hit the test's own process group.
    if (pid_t server = ServerOf(game); server > 0 && (end == End::server || end == End::both))
        kill(server, SIGKILL);
    // Lets the game play on without its server for a while before it is asked to close; it is
    // still expected to close well.
    if (end == End::server)
        pause();
    kill(game, end == End::game || end == End::both ? SIGKILL : SIGUSR1);
    waitpid(game, &status, 0);
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}
}  // namespace

TEST(PowerLoss, NothingThatWasAnsweredIsLostOrDoubled) {
    // With the default of 13, lives 0, 4, 8 and 12 end by window, so the first and the last both
    // close well.
    const char* wanted = std::getenv("BRANNIC_LIVES");
    int lives = wanted ? std::atoi(wanted) : 13, checked = 0;
    std::filesystem::path folder = DataFolder::MakeTemporary(), told = folder / "told";
    std::mt19937 random(std::random_device{}());
    // A server whose game was killed becomes a child of this test instead of init's, which lets
    // the waits below collect it.
    prctl(PR_SET_CHILD_SUBREAPER, 1);
    Purse sure, most;  // the least and the most that the next login may bring
    for (int life = 0; life < lives && !HasFailure(); ++life) {
        End end = End(life % 4);
        SCOPED_TRACE("life " + std::to_string(life));
        int file = open(told.c_str(), O_RDWR | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        // Empties the buffers first, or the child would carry a copy of output still pending here.
        std::fflush(nullptr);
        pid_t game = fork();
        if (game == 0)
            Earner::Live(folder / "data", file, int(random()));
        bool closed = EndLife(game, end, file, random);
        EXPECT_EQ(closed, end == End::window || end == End::server);

        // The child wrote through the same open file, so the offset stands at the end of its
        // purses.
        lseek(file, 0, SEEK_SET);
        for (Purse purse; read(file, &purse, sizeof purse) == sizeof purse;) {
            // If 4 dice were answered and 6 earned before a kill, the next login may bring 4, 5 or
            // 6. A userIdx of 0 means that no login has been seen yet.
            if (purse.moment == Purse::Moment::loaded) {
                EXPECT_EQ(purse.userIdx, sure.userIdx == 0 ? purse.userIdx : sure.userIdx);
                EXPECT_GE(purse.dice, sure.dice);
                EXPECT_LE(purse.dice, most.dice);
                EXPECT_GE(purse.gold, sure.gold);
                EXPECT_EQ(purse.tickets, 2 * purse.dice);
                EXPECT_EQ(purse.materials, purse.dice);
                ++checked;
            }
            // A loaded purse sets both bounds, an earned one raises only most, an answered one
            // only sure.
            if (purse.moment != Purse::Moment::answered)
                most = purse;
            if (purse.moment != Purse::Moment::earned)
                sure = purse;
        }
        // A game that closed well has made its last save, so the next login must bring exactly the
        // dice of the last find.
        if (closed)
            sure = most;
        close(file);
        while (waitpid(-1, nullptr, WNOHANG) > 0) {
        }
    }
    // No server outlives its game: this would wait for ever.
    while (wait(nullptr) > 0) {
    }
    prctl(PR_SET_CHILD_SUBREAPER, 0);
    std::printf("%d lives, %d logins checked, %d finds kept\n", lives, checked, sure.dice);
    // Guards against a run in which most lives died before the login and nothing was compared.
    EXPECT_GE(checked, lives / 2);
    EXPECT_GT(sure.dice, 0);
    remove_all(folder);
}

// The last save may wait behind a disk that hangs.
TEST(PowerLoss, AServerThatHangsWhileItsGameEndsIsGivenTheTime) {
    std::filesystem::path folder = DataFolder::MakeTemporary();
    LocalServer::Start(folder, {});
    pid_t server = ServerOf(getpid());
    ASSERT_GT(server, 0);
    // A stopped process stands in for one stuck on its disk: it can neither answer nor finish
    // until SIGCONT.
    kill(server, SIGSTOP);
    std::thread disk([&] {
        std::this_thread::sleep_for(4s);
        kill(server, SIGCONT);
    });
    LocalServer::Stop();
    disk.join();
    // SQLite removes its write-ahead log when the last connection closes in order, so a leftover
    // file shows that the server didn't get that far.
    EXPECT_FALSE(exists(folder / "server.db-wal")) << "it was killed in the middle";
    remove_all(folder);
}
