#pragma once

#include <string>

#include "engine/base/Event.h"

// A choice of the player that the battle asks for: whether something goes on by itself. It is kept
// on the device. Buttons show it and call the toggles; what those answer is to be told the player.
class AutoSwitch {
public:
    const char* key;
    int fallback;
    // Set by the button's layout: how far the guide has to be, and which chapter must be cleared
    // before it can be switched on. 0: nothing is needed.
    int needGuideQuestIdx = 0, needChapterNum = 0;

    int Value() const;  // 0 manual, 1 automatic, 2 half and half
    bool IsOn() const { return Value() >= 1; }
    void Toggle() const;
    bool IsLocked() const;

    // The fight itself; on to the next chapter; another run of a content mode; picking of skills.
    static AutoSwitch battle, next, nextDungeon, skill;
    inline static Event<> eventChange;

    static bool IsFullAutoOn();
    static bool IsAutoNextOn();
    static bool IsAutoNextDungeonOn();
    static int SkillMode();  // manual while the guide has not come to it
    static bool IsSkillLocked();

    static std::string ToggleAutoNext();  // and off we go, when the team is strong enough
    // Everybody has fallen: the party repeats a stage until the player sends it on.
    static void StopAfterDefeat();
    // It still does, but has grown by a tenth since, and may enter the next stage.
    static bool HasOutgrownDefeat();
    static std::string ToggleAutoNextDungeon();
    // With the last ticket in use nothing can follow: the repeat ends.
    static void StopWithoutTickets(const std::string& chapterId);
    static std::string ToggleAutoSkill();

private:
    std::string ToggleOrRefuse() const;
};
