#pragma once

#include "engine/base/Ref.h"
#include "services/LoungeService.h"

class SystemPage;

// A lounge without guests: it says so, and shows the way to where other players are.
class LocalLounge : public LoungeService {
public:
    void Initialize(const Settings&) override {}
    void Show() override;
    void CloseView() override;

private:
    Ref<SystemPage> page;
};
