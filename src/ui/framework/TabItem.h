#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

// A tab: while it is open it shows its linked objects. It may be locked until a chapter is cleared
// or the player has chosen a name.
class TabItem : public Component {
    COMPONENT(TabItem, Component, adjustToken, image, button, linkedObject, userData, linkedObjects,
              lockType, needChapterNum, preventBattle, textNeedChapterNum, objectLocked,
              textForLockedColor, spriteActivate, spriteDeactivate, activateEffectTextMeshPro,
              canToggle, toggleOffSound, tabIconNotice, growBy)
    ENUM_MEMBER(LockType, None, ClearChapter, ChangeNick)

    std::string adjustToken;  // reported when the player chooses the tab
    Ref<Image> image;
    Ref<Button> button;  // none: the object's own
    Ref<SceneObject> linkedObject;
    std::string userData;
    std::vector<Ref<SceneObject>> linkedObjects;
    LockType lockType = LockType::None;
    int needChapterNum = 0;
    bool preventBattle = false;
    Ref<Label> textNeedChapterNum;
    Ref<SceneObject> objectLocked;
    Ref<Label> textForLockedColor;
    const Sprite* spriteActivate = nullptr;
    const Sprite* spriteDeactivate = nullptr;
    Ref<Label> activateEffectTextMeshPro;  // the label: dark while the tab is open
    bool canToggle = false;                // a tap on the open tab closes it
    bool toggleOffSound = false;
    Ref<Image> tabIconNotice;
    Vec2 growBy;  // how much larger the open tab is, to the right and upwards

    Event<TabItem&> eventActivate;
    Event<bool> eventChangeLock;

    void Init();  // sets it up once; may be called before it wakes
    virtual void Activate(bool silent = false);
    virtual void Deactivate(SceneObject* exceptLinkedObject);
    bool IsLocked() const;
    bool IsActivated() const { return activated; }

    void OnCreated() override { Init(); }
    void OnEnabled() override { ShowGrown(true); }
    void OnDestroyed() override;

    // --- no caller in the game yet
    // A closed tab keeps its notice, an open one lets it fade away.
    void ShowActiveIconNotice(bool show);

private:
    void OnClickButton();
    void OnStartGame();
    void OnChangeNickName(const std::string&) { RefreshLock(); }
    void RefreshLock();
    void ShowLinked(SceneObject* except, bool value);
    void ShowGrown(bool atOnce);
    void PaintLabel();

    bool activated = false, init = false, lockShown = false;
    float grown = 0;
};
