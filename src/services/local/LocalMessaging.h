#pragma once

#include "services/MessagingService.h"

// Gives the installation a token of its own. Nobody outside can send anything to it.
class LocalMessaging : public MessagingService {
public:
    void Subscribe(Handlers handlers) override;
    void Unsubscribe() override {}
};
