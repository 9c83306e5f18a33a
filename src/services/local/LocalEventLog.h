#pragma once

#include "services/EventService.h"

// Writes each event as a line of "events.log" in the data folder, and sends nothing anywhere. A
// file that has grown long becomes "events.log.old".
class LocalEventLog : public EventService {
public:
    void Report(const std::string& kind, const std::string& name, const Json& values) override;
};
