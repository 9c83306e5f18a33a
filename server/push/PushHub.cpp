/*
 * Keeps one Link for each open peer and carries packets between the games and the rest of the
 * server. Open registers a peer, Receive sorts its frames, and Join lets it into a space once
 * admits agrees; events go only to links that have joined their space. The maps links and ofPlayer
 * hold the same peers, so Open fills both and Forget empties both. Beat has to be called
 * regularly, as it sends the pings and closes the links that have fallen silent or never joined.
 */
#include "server/push/PushHub.h"

#include <algorithm>
#include <cstdlib>
#include <ranges>

#include "server/base/Secrets.h"

namespace server {
namespace {
using Type = Packet::Type;

// Open tells the game the first two in milliseconds. The timeout is shorter than the interval, so
// a link is closed for a missing pong before its next ping would be due.
constexpr int pingInterval = 25, pingTimeout = 20, joinTimeout = 45;  // seconds
constexpr std::string_view engineClose = "1", ping = "2", pong = "3", noOperation = "6";

// A view into the multimap and not a copy: a loop over it must not close a peer, because Forget
// erases the entry that the loop stands on.
auto PeersOf(const std::multimap<int, Peer*>& ofPlayer, int userIdx) {
    auto [first, last] = ofPlayer.equal_range(userIdx);
    return std::ranges::subrange(first, last) | std::views::values;
}
}  // namespace

void PushHub::Link::Emit(std::string_view space, std::string_view event,
                         const Json& payload) const {
    // A link that has not joined the space, or has left it, gets nothing, so callers need not look
    // first.
    if (!spaces.contains(space))
        return;
    Json data = payload.IsNull() ? Json::Array({event}) : Json::Array({event, payload});
    peer->Send(WritePacket({.space = std::string(space), .data = std::move(data)}));
}

void PushHub::Open(Peer& peer, std::string_view target, double seconds) {
    // Text that is no number gives 0. The number and the token are mere claims until Join puts
    // them to admits.
    int userIdx = int(std::strtol(QueryValue(target, "userIdx").c_str(), nullptr, 10));
    // With pinged set to the time of opening, the first ping is due 25 seconds later.
    links[&peer] = {.peer = &peer,
                    .userIdx = userIdx,
                    .token = QueryValue(target, "httpToken"),
                    .opened = seconds,
                    .pinged = seconds};
    ofPlayer.emplace(userIdx, &peer);
    peer.Send('0' + Json::Object({{"sid", RandomHex(10)},
                                  {"upgrades", Json::Array()},
                                  {"pingInterval", pingInterval * 1000},
                                  {"pingTimeout", pingTimeout * 1000},
                                  {"maxPayload", largestFrame}})
                        .Text());
}

void PushHub::Receive(Peer& peer, std::string_view frame) {
    auto link = links.find(&peer);
    // Frames can still arrive from a peer that Close has already forgotten; they are dropped.
    if (link == links.end() || frame == noOperation)
        return;
    if (frame == pong)
        link->second.awaitsPong = false;
    else if (auto packet = frame == engineClose ? std::nullopt : ReadPacket(frame))
        Handle(link->second, *packet);
    else
        Close(peer);
}

void PushHub::Handle(Link& link, const Packet& packet) {
    if (packet.type == Type::connect) {
        Join(link, packet.space);
    } else if (packet.type == Type::disconnect) {
        link.spaces.erase(packet.space);
        if (packet.space == storeSpace) {
            // Without this the link would still be found by ListenersOf and get chat it has no
            // space for.
            link.listens.clear();
            link.presence = {};
        }
    } else if (packet.type == Type::event && link.spaces.contains(packet.space)) {
        // What a game says in "/game" is that it leaves a battle room, and those are always empty.
        const Json::List& words = packet.data.Items();
        Json answer =
            packet.space == storeSpace
                ? onStoreEvent(link, words[0].AsText(), words.size() > 1 ? words[1] : Json())
                : Json::Object();
        // Only an event with an id wants an answer, and the ack repeats that id so that the game
        // can match the two.
        if (packet.id)
            link.peer->Send(
                WritePacket({Type::ack, packet.space, packet.id, Json::Array({answer})}));
    }
}

void PushHub::Join(Link& link, const std::string& space) {
    auto answer = [&](Type type, const char* field, const std::string& text) {
        link.peer->Send(WritePacket({type, space, {}, Json::Object({{field, text}})}));
    };
    if (space != gameSpace && space != storeSpace)
        return answer(Type::connectError, "message", "Invalid namespace");
    if (!admits(link.userIdx, link.token))
        return answer(Type::connectError, "message", "unauthorized");
    link.spaces.insert(space);
    answer(Type::connect, "sid", RandomHex(10));
    // Comes after the insert, so that the new link is counted among the player's joined ones.
    LimitPlayerOf(link);
}

// A game has two, and those of before a lost line linger for a while.
void PushHub::LimitPlayerOf(const Link& newest) {
    constexpr int most = 8;
    int joined = 0;
    const Link* oldest = nullptr;
    for (Peer* peer : PeersOf(ofPlayer, newest.userIdx))
        if (const Link& link = links.at(peer); !link.spaces.empty()) {
            ++joined;
            // The newest is passed over, so Join's link outlives the call. With nine joined, eight
            // others remain to choose from, and oldest can't be null below.
            if (&link != &newest && (!oldest || link.opened < oldest->opened))
                oldest = &link;
        }
    if (joined > most)
        Close(*oldest->peer);
}

// Does nothing for a peer that is already gone, so Close and the end of the connection may both
// call it.
void PushHub::Forget(Peer& peer) {
    auto link = links.find(&peer);
    if (link == links.end())
        return;
    const Link gone = std::move(link->second);
    // The link leaves both maps before onSilence runs, so whoever is called there no longer finds
    // this connection in the hub.
    links.erase(link);
    auto [first, last] = ofPlayer.equal_range(gone.userIdx);
    ofPlayer.erase(std::find_if(first, last, [&](auto& entry) { return entry.second == &peer; }));
    // Counts as silence also when the connection broke while a ping was unanswered, not just when
    // Beat ran out of patience.
    if (gone.awaitsPong && gone.spaces.contains(gameSpace))
        onSilence(gone.userIdx);
}

void PushHub::Close(Peer& peer) {
    Forget(peer);
    peer.Close();
}

void PushHub::Beat(double seconds) {
    // Closing erases from links, so the peers are gathered first and closed after the loop.
    std::vector<Peer*> silent;
    for (auto& [peer, link] : links) {
        // A ping sent at second 125 must have its pong before second 145. A link in no space is
        // closed 45 seconds after its opening, even if it answers pings.
        if ((link.awaitsPong && seconds >= link.pinged + pingTimeout) ||
            (link.spaces.empty() && seconds >= link.opened + joinTimeout)) {
            silent.push_back(peer);
        } else if (seconds >= link.pinged + pingInterval) {
            link.pinged = seconds;
            link.awaitsPong = true;
            peer->Send(std::string(ping));
        }
    }
    for (Peer* peer : silent)
        Close(*peer);
}

// Gives up the longest open link that is in no space, to make room for a new connection. False
// means there was none, and the caller has to find room elsewhere.
bool PushHub::CloseAStranger() {
    const Link* oldest = nullptr;
    for (const auto& [peer, link] : links)
        if (link.spaces.empty() && (!oldest || link.opened < oldest->opened))
            oldest = &link;
    if (oldest)
        Close(*oldest->peer);
    // Only tells whether one was found; the link itself is gone by now.
    return oldest;
}

// Puts the joined links to admits once more, for when the answer may have changed since they
// joined. Links in no space are left alone, as Join will ask about them.
void PushHub::CloseUnadmitted() {
    std::vector<Peer*> barred;
    for (const auto& [peer, link] : links)
        if (!link.spaces.empty() && !admits(link.userIdx, link.token))
            barred.push_back(peer);
    for (Peer* peer : barred)
        Close(*peer);
}

bool PushHub::IsConnected(int userIdx) const {
    return std::ranges::any_of(PeersOf(ofPlayer, userIdx), [&](Peer* peer) {
        return links.at(peer).spaces.contains(gameSpace);
    });
}

std::set<int> PushHub::ConnectedPlayers() const {
    std::set<int> players;
    for (const auto& [peer, link] : links)
        if (link.spaces.contains(gameSpace))
            players.insert(link.userIdx);
    return players;
}

void PushHub::Emit(int userIdx, std::string_view event, const Json& payload) const {
    for (Peer* peer : PeersOf(ofPlayer, userIdx))
        links.at(peer).Emit(gameSpace, event, payload);
}

void PushHub::Dismiss(int userIdx) {
    auto peers = PeersOf(ofPlayer, userIdx);
    // A copy of the list, since each Close takes its peer out of ofPlayer.
    for (Peer* peer : std::vector<Peer*>(peers.begin(), peers.end())) {
        // The farewells must come before Close, which removes the link that names the spaces.
        for (const std::string& space : links.at(peer).spaces)
            peer->Send(WritePacket({Type::disconnect, space}));
        Close(*peer);
    }
}

// The pointers lead into the hub's own links, so callers can change them, but must not use one
// after its peer is closed.
std::vector<PushHub::Link*> PushHub::ListenersOf(const std::string& channel) {
    std::vector<Link*> listeners;
    for (auto& [peer, link] : links)
        if (link.listens.contains(channel))
            listeners.push_back(&link);
    return listeners;
}

}  // namespace server
