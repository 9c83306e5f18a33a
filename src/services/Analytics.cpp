/*
 * Sends analytics, attribution, advertising revenue and push tokens through one function to the
 * platform's event service, which tells them apart by the kind. At program load it also subscribes
 * to stage milestones and passes each on as an attribution token.
 */
#include "services/Analytics.h"

#include "battle/stage/StageView.h"
#include "core/log/Trace.h"
#include "engine/base/ProgramLoad.h"
#include "services/EventService.h"
#include "services/Platform.h"

namespace {
void Report(const std::string& kind, const std::string& name, const Json& values) {
    // Reporting must not interrupt play, so a standard exception from the service ends here as a
    // trace and the caller learns nothing of it.
    try {
        Platform::events->Report(kind, name, values);
    } catch (const std::exception& error) {
        vn::traceError(error);
    }
}

// A stage "10300" has the token "m10300"; the first dungeon's name is its token.
void OnMilestone(const std::string& milestone) {
    // "10300" has five characters, fewer than six, and becomes "m10300". A milestone of six or
    // more goes out unchanged.
    constexpr size_t tokenLength = 6;
    Attribution::TrackEvent(milestone.size() < tokenLength ? "m" + milestone : milestone);
}

const AtProgramLoad start(800, [] {
    // Removing first keeps a repeated run of this step from subscribing twice, which would report
    // a milestone twice.
    StageView::eventMilestone.Remove(OnMilestone);
    StageView::eventMilestone.Add(OnMilestone);
});
}  // namespace

void Analytics::LogEvent(const std::string& name, const Json& parameters) {
    Report("analytics", name, parameters);
}

void Attribution::TrackEvent(const std::string& token) {
    Report("attribution", token, Json::Object());
}

void Attribution::TrackEvent(const std::string& token, double revenue, const std::string& currency,
                             const std::string& transactionId) {
    Report("attribution", token,
           Json::Object(
               {{"revenue", revenue}, {"currency", currency}, {"transactionId", transactionId}}));
}

void Attribution::TrackAdRevenue(const std::string& source, double amount,
                                 const std::string& currency) {
    Report("adRevenue", source, Json::Object({{"revenue", amount}, {"currency", currency}}));
}

void Attribution::SetPushToken(const std::string& token) {
    Report("pushToken", token, Json::Object());
}
