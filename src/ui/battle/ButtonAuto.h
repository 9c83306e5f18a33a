#pragma once

#include <array>
#include <string>

#include "battle/stage/AutoSwitch.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class ChapterCsvData;

// A round button for something that can go on by itself. It shows the player's choice, changes it
// when tapped, and says why when it can't.
class AutoButton : public Component {
    COMPONENT(AutoButton, Component, button, imageButton, particleAuto, particleSemiAuto, textState,
              objectLocked, textForLockedColor, spriteManual, spriteAuto, spriteSemiAuto)
    REQUIRED(button, imageButton, textState, spriteManual, spriteAuto)

    Ref<Button> button;
    Ref<Image> imageButton;
    Ref<SceneObject> particleAuto, particleSemiAuto;
    Ref<Label> textState;
    Ref<SceneObject> objectLocked;  // none: nothing ever locks it
    Ref<Label> textForLockedColor;
    const Sprite* spriteManual = nullptr;
    const Sprite* spriteAuto = nullptr;
    const Sprite* spriteSemiAuto = nullptr;
    int autoIdx = 0;  // as shown: 0 manual, 1 automatic, 2 semi-automatic

    void RefreshInfo();
    void RefreshLock();

    void OnCreated() override;
    void OnEnabled() override { RefreshInfo(); }

protected:
    virtual int Mode() const = 0;
    virtual bool HasEffect() const { return true; }  // an idle button is not lit
    virtual bool IsLocked() const { return false; }
    // Names of the modes, in Korean.
    virtual std::array<const char*, 3> Texts() const = 0;
    virtual std::string Toggle() = 0;  // answers what is to be told the player

private:
    void OnClick();
    void RefreshLater();
    void OnStartStage(const ChapterCsvData&) { RefreshLater(); }
    void OnChangeStack();
    void OnUpdateUserInfoInt(const std::string& key, int value);
};

// Whether the heroes fight by themselves.
class ButtonAuto : public AutoButton {
    COMPONENT(ButtonAuto, AutoButton)

    // --- no caller in the game yet
    bool IsAutoSkillSelectOn() const;  // always, but with the developers' test heroes
    bool IsSemiAutoOn() const { return Mode() == 2; }
    bool IsManual() const { return Mode() == 0; }
    void SetFullAuto();

protected:
    int Mode() const override { return AutoSwitch::battle.Value(); }
    std::array<const char*, 3> Texts() const override { return {"수동", "자동", "반자동"}; }
    std::string Toggle() override;
};

// Whether skills are picked by themselves.
class ButtonAutoSkill : public AutoButton {
    COMPONENT(ButtonAutoSkill, AutoButton)

    bool IsFullAutoOn() const { return Mode() == 1; }

    // --- no caller in the game yet
    bool IsSemiAutoOn() const { return Mode() == 2; }

protected:
    int Mode() const override { return AutoSwitch::SkillMode(); }
    bool IsLocked() const override { return AutoSwitch::IsSkillLocked(); }
    std::array<const char*, 3> Texts() const override {
        return {"수동\n스킬강화", "자동\n스킬강화", "반자동\n스킬강화"};
    }
    std::string Toggle() override { return AutoSwitch::ToggleAutoSkill(); }
};

// Whether the party moves on after a cleared stage, or stays.
class ButtonAutoNext : public AutoButton {
    COMPONENT(ButtonAutoNext, AutoButton)

    void OnCreated() override;

protected:
    int Mode() const override { return AutoSwitch::next.IsOn(); }
    bool HasEffect() const override;  // not in the last stage
    bool IsLocked() const override { return AutoSwitch::next.IsLocked(); }
    std::array<const char*, 3> Texts() const override {
        return {"챕터 반복", "챕터 돌파", "챕터 돌파"};
    }
    std::string Toggle() override;
};

// Whether another run of a content mode follows, as long as there are tickets.
class ButtonAutoNextDungeon : public AutoButton {
    COMPONENT(ButtonAutoNextDungeon, AutoButton)

    void OnEnabled() override;

protected:
    int Mode() const override { return AutoSwitch::nextDungeon.IsOn(); }
    bool IsLocked() const override { return AutoSwitch::nextDungeon.IsLocked(); }
    std::array<const char*, 3> Texts() const override {
        return {"던전 1회", "던전 돌파", "던전 돌파"};
    }
    std::string Toggle() override { return AutoSwitch::ToggleAutoNextDungeon(); }
};
