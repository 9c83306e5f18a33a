#include "ui/navigation/Door.h"

#include "engine/base/Log.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(Door)

void Door::Activate(bool) {
    if (!code.empty() && GotoUtil::Instance)
        return GotoUtil::Instance->GotoByCode(code);
    if (!code.empty() && !frame)
        return;  // the gallery has no screens that codes lead to
    if (!frame)
        Log::Error(object->Path() + " leads nowhere: it has neither a code nor a frame");
    else if (frame->IsFullScreen())
        GotoUtil::OpenOrSetAsLastSibling(frame);
    else
        frame->SetOn();
}
