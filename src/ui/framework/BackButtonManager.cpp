/*
 * Decides what the Escape key closes. Frames enter backButtonDict when they open and leave it when
 * they close, and its last entry counts as the one on top; parts within a frame are kept in
 * openParts, and messages that stay out of the stack in `messages`. On the key OnFrame tries the
 * newest open part, then the last frame, and with no frame open it brings up popupTerminate. The
 * same lists answer whether something is in front or covered.
 */
#include "ui/framework/BackButtonManager.h"

#include <algorithm>
#include <ranges>

#include "engine/base/ProgramLoad.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "services/local/SystemPage.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/PopupConfirm.h"

REGISTER_COMPONENT(BackButtonManager)

static const AtProgramLoad reset(50, [] { BackButtonManager::eventFrameOpened.Clear(); });

static InputField* WrittenText() {
    SceneObject* selected = EventSystem::Selected();
    return selected ? selected->GetComponent<InputField>() : nullptr;
}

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
    // Progress is saved before quitting, but only once the user has started.
    if (GameSaveDataManager::instance && User::instance && User::instance->started)
        GameSaveDataManager::instance->SaveToServerNow();
    AppEvents::Quit();
}

void BackButtonManager::AddBackButtonStack(SceneObject* frame, Button* buttonClose,
                                           BaseFrame* closes) {
    // A frame that is already listed keeps its place, but eventChangeStack is raised all the same.
    if (!backButtonDict.contains(closes)) {
        KeepInFront(*frame);
        backButtonDict.Add(closes, {frame, buttonClose});
        // The question whether to quit lies over whatever opens behind it.
        if (popupTerminate && popupTerminate->object->Parent() != frame->Parent())
            MoveBackButtonStackToTopForFrameGroup(popupTerminate->object);
    }
    eventChangeStack();
}

// The key closes what was opened last, so that must not lie hidden under an earlier one.
void BackButtonManager::KeepInFront(SceneObject& frame) const {
    // Runs before the frame is listed, so it is compared with the others alone: at index 2, with
    // open ones at 3 and 5 under the same parent, it moves to 5.
    int front = frame.SiblingIndex();
    for (const auto& [closes, element] : backButtonDict)
        if (element.frame && element.frame->Parent() == frame.Parent())
            front = std::max(front, element.frame->SiblingIndex());
    if (front != frame.SiblingIndex())
        frame.SetSiblingIndex(front);
}

void BackButtonManager::PartOpened(SceneObject& part, std::function<void()> close) {
    if (!instance)
        return;
    // Drops an older entry of the same part, so a part opened again counts as the newest.
    PartClosed(part);
    instance->openParts.push_back({&part, std::move(close)});
}

void BackButtonManager::PartClosed(const SceneObject& part) {
    if (instance)
        std::erase_if(instance->openParts, [&](const OpenPart& open) {
            return !open.object || open.object.Get() == &part;
        });
}

// Out of the stack, the message is not what the key closes, but IsMessageOpen still finds it while
// it is active.
void BackButtonManager::KeepToItself(BaseFrame& message) {
    RemoveBackButtonStack(&message);
    std::erase_if(messages,
                  [&](const Ref<BaseFrame>& other) { return !other || other.Get() == &message; });
    messages.emplace_back(&message);
}

bool BackButtonManager::IsMessageOpen() const {
    return std::ranges::any_of(messages, [this](const Ref<BaseFrame>& message) {
        return message && message->object->ActiveInHierarchy() &&
               !backButtonDict.contains(message.Get());
    });
}

// With a frame on top only the parts inside it count, so one left open in a frame below keeps its
// turn for later. An open message holds back the parts altogether.
bool BackButtonManager::CloseLastPart() {
    if (IsMessageOpen())
        return false;
    const SceneObject* top = IsClear() ? nullptr : std::prev(backButtonDict.end())->second.frame;
    for (const OpenPart& open : openParts | std::views::reverse) {
        if (!open.object || !open.object->ActiveInHierarchy() ||
            (top && !open.object->IsChildOf(*top)))
            continue;
        // Closing takes it out of the list.
        auto close = open.close;
        close();
        return true;
    }
    return false;
}

void BackButtonManager::RemoveBackButtonStack(BaseFrame* closes) {
    backButtonDict.erase(closes);
    eventChangeStack();
    // Raised whenever the stack is empty afterwards, even if `closes` was not in it, so listeners
    // must bear repeats.
    if (IsClear())
        eventClear();
}

void BackButtonManager::MoveBackButtonStackToTopForFrameGroup(SceneObject* frame) {
    for (auto entry = backButtonDict.begin(); entry != backButtonDict.end(); ++entry) {
        if (entry->second.frame.Get() != frame)
            continue;
        // Copied before the erase, which ends the entry; adding it again puts it last.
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

bool BackButtonManager::IsInFront(const SceneObject& part) {
    const BackButtonElement* top = instance ? instance->GetLastElementNonOffing() : nullptr;
    // With nothing open this is false, and so is IsCovered unless a message shows. A last frame
    // that is `offing` is passed over here but still counts there.
    return top && top->frame && part.IsChildOf(*top->frame) && !instance->IsMessageOpen();
}

bool BackButtonManager::IsCovered(const SceneObject& part) const {
    if (IsMessageOpen())
        return true;
    const SceneObject* top = IsClear() ? nullptr : std::prev(backButtonDict.end())->second.frame;
    return top && !part.IsChildOf(*top);
}

bool BackButtonManager::IsBattleCovered() {
    return instance && std::ranges::any_of(instance->backButtonDict, [](const auto& entry) {
               const BaseFrame* frame = entry.first;
               return frame->IsFullScreen() && !frame->offing && !frame->IsHidden();
           });
}

void BackButtonManager::CloseAll() {
    if (IsClear())
        return;
    // Closing may take entries out of the stack or destroy frames, so the loop runs over a copy
    // and checks each reference before use.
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
    const InputField* text = WrittenText();
    // Written before any return, so that it is up to date in each frame, even without a key press.
    EventSystem::isTextCovered = text && IsCovered(*text->object);
    // A text that is being written takes the key first.
    bool isForText = text && text->IsChanged() && !EventSystem::isTextCovered;
    if (ViewSettings::IsPowerSaving() || !Input::KeyPressed(Key::Escape) || isForText ||
        EventSystem::IsTooLate() || SystemPage::IsOpen() ||
        (HttpNetworkManager::instance && HttpNetworkManager::instance->IsWaitingShown()))
        return;
    if (CloseLastPart())
        return;
    if (IsClear()) {
        if (popupTerminate)
            popupTerminate->object->SetActive(true);
        return;
    }
    auto& [frame, element] = *std::prev(backButtonDict.end());
    // A close button that cannot be pressed holds off the key as well; a frame without one is
    // closed directly.
    if (!element.buttonClose || element.buttonClose->interactable)
        frame->InvokeClose();
}
