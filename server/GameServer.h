#pragma once

#include <functional>

#include "server/Options.h"
#include "server/actions/Serve.h"
#include "server/settings/SettingsFile.h"
#include "server/store/Folder.h"

namespace server {

// The game server without its sockets. The game plays and the server keeps the book: one request is
// one transaction, and nothing is told to anybody before the disk has it.
class GameServer {
public:
    struct Reply {
        Json json;          // null: nothing can be written just now, and the game should ask again
        int userIdx = 0;    // of the player who asked
        std::string act{};  // the hash of the request, when it counted something
    };

    // Throws, in one line, why the folder or the settings can't be used.
    explicit GameServer(const Options& options);

    // A game that numbers its requests gives a repeated one the number that it had. Of any other,
    // the same bytes mean the same request until its reply has been written out.
    // `heard` is the number of the last request whose answer it had heard when it wrote this one.
    Reply Answer(std::string_view path, std::string_view plainBody, std::string_view number = "",
                 std::string_view heard = "");
    // What became of a reply: written out completely, or perhaps lost.
    void Sent(const Reply& reply, bool completely);

    void Follow(std::string_view clockHeader);  // means nothing unless the options say to follow
    void Tick();                                // about once a second

    PushHub hub;

private:
    Time Now() const;
    // Throws DatabaseBusy, and then nothing has happened.
    void Transact(const std::function<void(Context&)>& work);
    void Dispatch(const Outbox& outbox);

    void Doubt(int userIdx);  // whether the player's game has heard the last news
    void Keep(bool settingsChanged);
    void TellWhyGamesWait(const std::string& why);
    void TellConnected(Context& context, int userIdx, Session& session);

    Json AnswerStore(PushHub::Link& link, const std::string& event, const Json& argument);

    const Options options;
    Folder folder;
    SettingsFile settings;
    Json::List firstRecords;
    Database db;
    Secrets secrets;
    Standings standings;
    Sessions sessions;

    std::optional<Time> followed;
    Time keptAt = 0, roomsToldAt = 0, sessionsSweptAt = 0;
    std::string inForce;  // what the connected games have been told is running
    std::string putOff;   // why the last upkeep was
    std::string gamesWaitFor;
    Time toldWhyAt = 0;
};

}  // namespace server
