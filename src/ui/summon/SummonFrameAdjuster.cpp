/*
 * Shifts each frame that is set by minus half of the safe area's bottom offset: 60 gives -30.
 * Without a SafeAreaPanel nothing moves.
 */
#include "ui/summon/SummonFrameAdjuster.h"

#include "engine/ui/RectTransform.h"
#include "ui/framework/widgets/SafeAreaPanel.h"

REGISTER_COMPONENT(SummonFrameAdjuster)

void SummonFrameAdjuster::OnResizeScreen() {
    if (!SafeAreaPanel::Instance)
        return;
    Vec2 shift{0, -.5f * SafeAreaPanel::Instance->offsetBottom};
    for (RectTransform* frame : frames)
        if (frame)
            frame->SetAnchoredPosition(frame->AnchoredPosition() + shift);
}
