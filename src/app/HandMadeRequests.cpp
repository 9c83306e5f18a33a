/*
 * Lets a played session send a request of its own and read the reply. The step "send" builds a
 * JSON body from its words, Ask sends it encrypted and waits, and the "reply" states look up
 * fields in the last reply, which is kept until the next "send".
 */
#include "app/HandMadeRequests.h"

#include <stdexcept>

#include "core/io/VnCrypto.h"
#include "engine/app/PlayedSession.h"
#include "net/HttpNetworkManager.h"
#include "net/requests/WebRequest.h"
#include "player/User.h"

namespace {
Json lastReply;

// The path, then names and values by turns. A value is a text unless it reads as JSON.
bool Send(const std::vector<std::string>& words) {
    if (words.size() % 2 != 1)
        throw std::runtime_error("\"send\" needs a path, and a value for each name");
    Json body = Json::Object();
    for (size_t i = 1; i < words.size(); i += 2) {
        Json value;
        // So 5 goes out as a number, while abc, which is no JSON, goes out as a text.
        body.Set(words[i], Json::TryParse(words[i + 1], value) ? value : Json(words[i + 1]));
    }
    lastReply = HandMadeRequests::Ask(words[0], body);
    return true;
}
}  // namespace

Json HandMadeRequests::Ask(const std::string& path, Json body) {
    body = HttpNetworkManager::WithEnvelope(std::move(body), User::instance->userInfo->userIdx);
    WebRequest request(HttpNetworkManager::instance->BaseUrl() + path,
                       VnCrypto::Encrypt(body.Text()));
    // Blocks the caller until the reply is there or longestStep has passed.
    request.WaitUntil(ServerLink::Time::now() + ServerLink::longestStep);
    Json reply;
    // A reply that cannot be decrypted or parsed ends in the same throw as none.
    if (!Json::TryParse(VnCrypto::Decrypt(request.text).value_or(""), reply))
        throw std::runtime_error("the server does not answer " + path + ": " + request.error);
    return reply;
}

void HandMadeRequests::Offer() {
    PlayedSession::OfferStep("send", Send);
    PlayedSession::OfferFamily("reply", [](const std::string& field) {
        return lastReply[field].IsText() ? lastReply[field].AsText() : lastReply[field].Text();
    });
}
