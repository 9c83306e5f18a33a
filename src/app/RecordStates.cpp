#include "app/RecordStates.h"

#include <ranges>
#include <stdexcept>

#include "core/io/FJson.h"
#include "core/io/VnCrypto.h"
#include "engine/app/PlayedSession.h"
#include "net/HttpNetworkManager.h"
#include "net/requests/WebRequest.h"
#include "player/User.h"

namespace {
// A field of an object; of a list, the item at a place or the first with that "uniqueId".
Json Step(const Json& from, const std::string& name) {
    if (name == "size")
        return from.Count();
    if (!from.IsArray())
        return from[name];
    for (size_t i = 0; i < from.Count(); ++i)
        if (name == std::to_string(i) || name == GetFieldString(from[i], "uniqueId"))
            return from[i];
    return {};
}

std::string Read(const UserInfo& record, const std::string& path) {
    Json value = FJson::Write(record);
    if (!value.Has(path.substr(0, path.find('.'))))
        throw std::runtime_error("the player's record has no \"" + path + "\"");
    for (auto name : std::views::split(path, '.'))
        value = Step(value, std::string(name.begin(), name.end()));
    return value.IsText() ? value.AsText() : value.Text();
}

// Asked past the queue, so that looking sends no save.
UserInfo SavedRecord() {
    Json body = HttpNetworkManager::WithEnvelope({}, User::instance->userInfo->userIdx);
    WebRequest request(HttpNetworkManager::instance->BaseUrl() + "/getRecord",
                       VnCrypto::Encrypt(body.Text()));
    request.WaitUntil(ServerLink::Time::now() + ServerLink::longestStep);
    Json reply;
    if (!Json::TryParse(VnCrypto::Decrypt(request.text).value_or(""), reply) ||
        !reply.Has("userInfo"))
        throw std::runtime_error("the server does not show its record: " + request.error +
                                 GetFieldString(reply, "failReason"));
    UserInfo record;
    FJson::Read(reply["userInfo"], record);
    return record;
}
}  // namespace

void RecordStates::Offer() {
    PlayedSession::OfferFamily(
        "user", [](const std::string& path) { return Read(*User::instance->userInfo, path); });
    PlayedSession::OfferFamily("saved",
                               [](const std::string& path) { return Read(SavedRecord(), path); });
}
