/*
 * Writes single fields into named sections of the reply, making a section with its first field so
 * that several actions can add to it.
 */
#include "server/actions/Call.h"

namespace server {
namespace {
void SetInSection(Json& reply, std::string_view section, std::string_view field, Json value) {
    if (!reply.Has(section))
        reply.Set(section, Json::Object());
    reply.Find(section)->Set(field, std::move(value));
}
}  // namespace

void Call::UpdateUserInfo(std::string_view field, Json value) {
    SetInSection(reply, "updateUserInfo", field, std::move(value));
}

void Call::TellDateTime(const std::string& key) {
    // A key without an entry adds nothing, not even an empty section.
    if (const Time* time = player.myDateTimes.Find(key))
        SetInSection(reply, "myDateTime", key, DateText(*time));
}

}  // namespace server
