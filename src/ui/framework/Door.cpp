#include "ui/framework/Door.h"

#include "ui/framework/ComingSoon.h"
#include "ui/framework/GotoUtil.h"

REGISTER_COMPONENT(Door)

void Door::Activate(bool) {
    if (!code.empty() && GotoUtil::Instance)
        GotoUtil::Instance->GotoByCode(code);
    else if (!frame)
        ComingSoon::Tell();
    else if (frame->IsFullScreen())
        GotoUtil::OpenOrSetAsLastSibling(frame);
    else
        frame->SetOn();
}
