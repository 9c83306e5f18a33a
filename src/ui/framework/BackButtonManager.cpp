#include "ui/framework/BackButtonManager.h"

#include <ranges>

#include "engine/base/ProgramLoad.h"
#include "engine/input/Input.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "services/local/SystemPage.h"
#include "ui/framework/PopupConfirm.h"

REGISTER_COMPONENT(BackButtonManager)

static const AtProgramLoad reset(50, [] { BackButtonManager::eventFrameOpened.Clear(); });

void BackButtonManager::OnCreated() {
    instance = this;
    if (popupTerminate)
        popupTerminate->eventOnConfirm.Add(this, &BackButtonManager::OnConfirmQuit);
}

void BackButtonManager::OnDestroyed() {
    if (popupTerminate)
        popupTerminate->eventOnConfirm.Remove(this, &BackButtonManager::OnConfirmQuit);
}

void BackButtonManager::OnConfirmQuit() {
    if (GameSaveDataManager::instance && User::instance && User::instance->started)
        GameSaveDataManager::instance->SaveToServerNow();
    AppEvents::Quit();
}

void BackButtonManager::AddBackButtonStack(SceneObject* frame, Button* buttonClose,
                                           BaseFrame* closes) {
    if (!backButtonDict.contains(closes))
        backButtonDict.Add(closes, {frame, buttonClose});
    eventChangeStack();
}

void BackButtonManager::RemoveBackButtonStack(BaseFrame* closes) {
    backButtonDict.erase(closes);
    eventChangeStack();
    if (IsClear())
        eventClear();
}

void BackButtonManager::MoveBackButtonStackToTopForFrameGroup(SceneObject* frame) {
    for (auto entry = backButtonDict.begin(); entry != backButtonDict.end(); ++entry) {
        if (entry->second.frame.Get() != frame)
            continue;
        auto [closes, element] = *entry;
        backButtonDict.erase(entry);
        backButtonDict.Add(closes, element);
        eventChangeStack();
        return;
    }
}

const BackButtonElement* BackButtonManager::GetLastElementNonOffing() const {
    for (const auto& [closes, element] : backButtonDict | std::views::reverse) {
        BaseFrame* frame = element.frame ? element.frame->GetComponent<BaseFrame>() : nullptr;
        if (!frame || !frame->offing)
            return &element;
    }
    return nullptr;
}

void BackButtonManager::CloseAll() {
    if (IsClear())
        return;
    std::vector<Ref<BaseFrame>> open;
    for (BaseFrame* frame : backButtonDict.Keys())
        open.emplace_back(frame);
    for (const Ref<BaseFrame>& frame : open | std::views::reverse)
        if (frame)
            frame->InvokeClose();
    backButtonDict.clear();
    eventChangeStack();
    eventClear();
}

void BackButtonManager::OnFrame() {
    // A text that is being written takes the key first.
    if (ViewSettings::IsPowerSaving() || !Input::KeyPressed(Key::Escape) || Input::textActive ||
        SystemPage::IsOpen() ||
        (HttpNetworkManager::instance && HttpNetworkManager::instance->IsWaitingShown()))
        return;
    if (IsClear()) {
        if (popupTerminate)
            popupTerminate->object->SetActive(true);
        return;
    }
    auto& [frame, element] = *std::prev(backButtonDict.end());
    if (!element.buttonClose || element.buttonClose->interactable)
        frame->InvokeClose();
}
