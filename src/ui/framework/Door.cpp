/*
 * Goes to its code if it has one and GotoUtil exists; otherwise it opens its frame, a full screen
 * through GotoUtil.
 */
#include "ui/framework/Door.h"

#include "engine/base/Log.h"
#include "ui/framework/GotoUtil.h"

REGISTER_COMPONENT(Door)

void Door::Activate(bool) {
    if (!code.empty() && GotoUtil::Instance)
        GotoUtil::Instance->GotoByCode(code);
    else if (!frame)
        Log::Error(object->Path() + " leads nowhere: it has neither a code nor a frame");
    else if (frame->IsFullScreen())
        GotoUtil::OpenOrSetAsLastSibling(frame);
    else
        frame->SetOn();
}
