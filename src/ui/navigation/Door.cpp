#include "ui/navigation/Door.h"

#include "engine/base/Log.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(Door)

// A popup may have a header with doors too, and would lie over the screen behind them.
static void ClosePopups() {
    if (!BackButtonManager::instance)
        return;
    for (BaseFrame* open : BackButtonManager::instance->backButtonDict.Keys())
        if (!open->IsFullScreen())
            open->SetOff(false);
}

void Door::Activate(bool) {
    if (!code.empty() && GotoUtil::Instance) {
        ClosePopups();
        return GotoUtil::Instance->GotoByCode(code);
    }
    if (!code.empty() && !frame)
        return;  // the gallery has no screens that codes lead to
    if (!frame)
        Log::Error(object->Path() + " leads nowhere: it has neither a code nor a frame");
    else if (frame->IsFullScreen())
        GotoUtil::OpenOrSetAsLastSibling(frame);
    else
        frame->SetOn();
}
