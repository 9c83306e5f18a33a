/*
 * Asks whether to give the battle up and, on a yes, closes the open frames, resets the stage and
 * starts loading the town's scene.
 */
#include "ui/battle/GameSceneUI.h"

#include "battle/stage/StageSystem.h"
#include "core/async/DelayCall.h"
#include "ui/framework/LocalizeString.h"
#include "ui/launch/LoadingUICanvas.h"
#include "ui/navigation/GotoUtil.h"

REGISTER_COMPONENT(GameSceneUI)

namespace {
void GotoTown(const std::string& scene) {
    // Runs on a timer that ignores the time scale, so a stopped game clock cannot hold the
    // departure back.
    vn::delayCallIgnoreTimeScale(0, [scene] {
        GotoUtil::Instance->CloseAllframes();
        StageSystem::instance->Reset();
        LoadingUICanvas::Instance->StartLoadingUI(scene);  // it stops the game's clock
    });
}
}  // namespace

void GameSceneUI::OnClickTown() {
    (popupConfirm ? popupConfirm : PopupConfirm::instance)
        ->SetTitleAndDesc(LC("마을로 돌아가기"), LC("전투를 포기하고 마을로 돌아가시겠습니까?"),
                          false, [scene = townScene] { GotoTown(scene); });
}
