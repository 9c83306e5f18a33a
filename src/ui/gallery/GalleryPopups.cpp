/*
 * Connects gallery buttons, found by the names of their children, to popups, a tooltip, a settings
 * page and a toast, with fixed sample contents. OnCreated does all the wiring. The popups' shared
 * instances are looked up inside the click actions, so they need not exist yet when this component
 * is created.
 */
#include "ui/gallery/GalleryPopups.h"

#include "data/text/KoreanUtil.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/scene/Scene.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/Tooltips.h"
#include "ui/items/PopupReward.h"

REGISTER_COMPONENT(GalleryPopups)

void GalleryPopups::OnCreated() {
    // A name without a child is skipped, so a screen may carry just some of these buttons. A child
    // that is found must have a Button.
    auto bind = [this](const char* child, std::function<void()> action) {
        if (SceneObject* key = object->Find(child))
            key->GetComponent<Button>()->eventClick.Add(this, std::move(action));
    };
    bind("Ask", [] {
        PopupConfirm::instance->SetTitleAndDesc(LC("알림"), LC("게임을 종료하시겠습니까?"), false,
                                                [] { AlertUI::Show("확인"); });
    });
    bind("Buy", [] {
        PopupConfirm::instance->SetTitleItemAndDescAndPrice(
            LC("알림"), LC("게임을 종료하시겠습니까?"), {VEKReward::Type::ingot, 5000}, "900",
            SpriteLibrary::Shared().Get("ui_icon_crystal"));
    });
    bind("Tell",
         [] { PopupSimpleConfirm::instance->SetTitleAndDesc(LC("안내"), LC("준비 중입니다.")); });
    bind("Tooltip", [this] {
        Tooltips::ShowFor(*object->Find("Tooltip"),
                          VEKReward::GetShopRewardTextFromType(VEKReward::Type::extraction, -1));
    });
    // The frame is looked up at each click, so one created after this component is still found.
    // Every frame of that name is switched on, and if there is none, nothing happens.
    auto open = [](const char* frame) {
        for (BaseFrame* found : Scenes::FindComponents<BaseFrame>(true))
            if (found->Name() == frame)
                found->SetOn();
    };
    bind("Rewards", [] {
        using Kind = VEKReward::Type;
        PopupReward::instance->SetRewards({{Kind::dia, 300},
                                           {Kind::gold, 5e5},
                                           {Kind::ingot, 120000},
                                           {Kind::summonBox11Character, 1},
                                           {Kind::equipment, 2, "AA"}});
    });
    bind("Page", [open] { open("Settings"); });
    bind("Toast", [] { AlertUI::instance->ShowAlert(KoreanUtil::MustClearFirst("1-11")); });
}
