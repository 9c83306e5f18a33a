/*
 * Keeps standing records, queries and unanswered pushes on this side, so that they can be said
 * again. Set, Listen and Push note theirs before they emit, because the socket drops what is
 * emitted while it is not connected; SayAll then repeats everything on each connect. An answer of
 * "unavailable" sets a time at which Advance calls SayAll once more. Records reach a listener
 * through Tell, whether they come as an answer or as a "value" event.
 */
#include "net/push/RealtimeStore.h"

#include <utility>

#include "engine/loop/Clock.h"
#include "net/push/SocketIOClient.h"

namespace {
constexpr double retryTime = 4;

Json Writing(const std::string& path, Json record) {
    return Json::Object({{"path", path}, {"value", std::move(record)}});
}
}  // namespace

RealtimeStore::RealtimeStore(std::unique_ptr<SocketIOClient> connection)
    : socket(std::move(connection)) {
    socket->onConnect = [this] { SayAll(); };
    socket->onEvent = [this](const std::string& name, const Json::List& arguments) {
        if (name == "value" && !arguments.empty())
            Tell(GetFieldString(arguments[0], "path"), arguments[0]["value"]);
    };
}

RealtimeStore::~RealtimeStore() = default;

void RealtimeStore::Advance() {
    if (retryAt && Clock::RealTime() >= *retryAt)
        SayAll();
    // Listeners run inside this call, so none may destroy the store, which owns the socket.
    socket->Advance();
}

bool RealtimeStore::HasGivenUp() const { return socket->HasGivenUp(); }

void RealtimeStore::SayAll() {
    // Cleared first, or Advance would repeat everything in each frame once the time had passed.
    retryAt.reset();
    for (const auto& [path, record] : standing)
        socket->Emit("set", Writing(path, record));
    for (const auto& [path, query] : queries)
        Ask(path);
    for (const auto& [number, push] : pushes)
        SendPush(number);
}

bool RealtimeStore::IsPutOff(const Json& answer) {
    bool isPutOff = answer["error"].AsText() == "unavailable";
    // The first answer of this kind sets the time and later ones don't move it, so one SayAll
    // serves them all.
    if (isPutOff && !retryAt)
        retryAt = Clock::RealTime() + retryTime;
    return isPutOff;
}

void RealtimeStore::Push(const std::string& path, Json record) {
    pushes[++lastPush] = Writing(path, std::move(record));
    SendPush(lastPush);
}

void RealtimeStore::SendPush(int64_t number) {
    socket->Emit("push", pushes.at(number), [this, number](const Json& answer) {
        // Any other answer settles the push, even another error. A push that was sent twice may be
        // answered twice; the second erase finds nothing.
        if (!IsPutOff(answer))
            pushes.erase(number);
    });
}

void RealtimeStore::Set(const std::string& path, Json record) {
    standing[path] = record;
    socket->Emit("set", Writing(path, std::move(record)));
}

void RealtimeStore::Remove(const std::string& path) {
    // Forgotten here too, or the next SayAll would set the record again.
    standing.erase(path);
    socket->Emit("remove", Json::Object({{"path", path}}));
}

void RealtimeStore::Listen(const std::string& path, int last, Listener listener) {
    // A path has one query: listening again replaces both the listener and the count.
    queries[path] = {last, std::move(listener)};
    Ask(path);
}

void RealtimeStore::Unlisten(const std::string& path) {
    queries.erase(path);
    socket->Emit("unlisten", Json::Object({{"path", path}}));
}

void RealtimeStore::Ask(const std::string& path) {
    // The path must be in queries already, since [] would otherwise add an entry with an empty
    // listener.
    socket->Emit("listen",
                 Json::Object({{"path", path}, {"orderBy", "time"}, {"last", queries[path].last}}),
                 [this, path](const Json& answer) {
                     if (!IsPutOff(answer))
                         Tell(path, answer["value"]);
                 });
}

void RealtimeStore::Tell(const std::string& path, const Json& records) {
    // A copy: the listener may stop listening.
    if (auto query = queries.find(path); query != queries.end())
        Listener(query->second.listener)(records);
}
