#pragma once

#include <functional>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "engine/base/Event.h"
#include "engine/ui/Button.h"

class BaseFrame;
class PopupConfirm;

// A frame on the stack of the back key.
struct BackButtonElement {
    Ref<SceneObject> frame;
    Ref<Button> buttonClose;
};

// What is open within a screen, such as a menu or a card.
struct OpenPart {
    Ref<SceneObject> object;
    std::function<void()> close;
};

// Knows every open frame in the order of opening. The back key closes the one on top, and asks
// whether to leave the game when nothing is open. What is open within a screen closes before it.
class BackButtonManager : public Component {
    COMPONENT(BackButtonManager, Component, mainCameraObj, inGameUI, popupTerminate)

    // What full screens switch off.
    Ref<SceneObject> mainCameraObj;
    Ref<SceneObject> inGameUI;
    Ref<PopupConfirm> popupTerminate;
    OrderedMap<BaseFrame*, BackButtonElement> backButtonDict;  // the last one is on top
    Event<> eventClear, eventChangeStack;
    static inline Ref<BackButtonManager> instance;
    // One frame after anything opened: whoever steers lets go.
    static inline Event<> eventFrameOpened;

    void AddBackButtonStack(SceneObject* frame, Button* buttonClose, BaseFrame* closes);
    void RemoveBackButtonStack(BaseFrame* closes);
    void MoveBackButtonStackToTopForFrameGroup(SceneObject* frame);
    int GetStackCount() const { return int(backButtonDict.size()); }
    bool IsClear() const { return backButtonDict.empty(); }
    const BackButtonElement* GetLastElementNonOffing() const;
    void CloseAll();
    // A message that has to be answered lies over everything, and the key doesn't close it.
    void KeepToItself(BaseFrame& message);
    // Whether it belongs to the window on top, and no message lies over that.
    static bool IsInFront(const SceneObject& part);
    static bool IsBattleCovered();  // by a full screen

    // Parts are no entries of the stack: nobody but the back key takes them for a screen. One that
    // is no longer active has closed, and needn't say so.
    static void PartOpened(SceneObject& part, std::function<void()> close);
    static void PartClosed(const SceneObject& part);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void OnConfirmQuit();
    void KeepInFront(SceneObject& frame) const;
    bool IsCovered(const SceneObject& part) const;  // by a window, also one that closes
    bool CloseLastPart();
    bool IsMessageOpen() const;

    std::vector<OpenPart> openParts;       // the last one was opened last
    std::vector<Ref<BaseFrame>> messages;  // that had to be answered, perhaps closed by now
};
