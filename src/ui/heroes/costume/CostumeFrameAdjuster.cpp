/*
 * Shifts and shortens the costume screen's parts in proportion to the safe area's bottom offset,
 * at the first run and after each resize event.
 */
#include "ui/heroes/costume/CostumeFrameAdjuster.h"

#include "presentation/view/VfxUtil.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/widgets/SafeAreaPanel.h"

REGISTER_COMPONENT(CostumeFrameAdjuster)

namespace {
// Shrinks the height by `lower` and raises the position by `up`; a missing part is skipped.
void Adjust(RectTransform* rect, float up, float lower) {
    if (!rect)
        return;
    rect->SetSizeDelta(rect->SizeDelta() - Vec2{0, lower});
    rect->SetAnchoredPosition(rect->AnchoredPosition() + Vec2{0, up});
}
}  // namespace

void CostumeFrameAdjuster::OnFirstRun() {
    VfxUtil::eventResizeScreenNextFrame.Add(this, &CostumeFrameAdjuster::OnResizeScreen);
    OnResizeScreen();
}

void CostumeFrameAdjuster::OnResizeScreen() {
    // An offset of 80 gives a step of 10: the decoration and tab buttons rise by 15, while the
    // character and tab pages rise by 5 and lose 50 in height.
    float step = SafeAreaPanel::Instance->offsetBottom * .125f;
    Adjust(deco, 1.5f * step, 0);
    Adjust(tabButtons, 1.5f * step, 0);
    Adjust(character, .5f * step, 5 * step);
    if (const TabMenu* menu = tabButtons ? tabButtons->GetComponent<TabMenu>() : nullptr)
        for (const TabItem* tab : menu->tabItems)
            if (tab && tab->linkedObject)
                Adjust(tab->linkedObject->rect, .5f * step, 5 * step);
}
