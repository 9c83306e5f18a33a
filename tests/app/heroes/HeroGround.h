/*
 * Steers the hero screens as a finger would and reaches the data behind them. Enter sets canvas,
 * from which presses and lookups resolve their paths, so it comes first unless a test sets canvas
 * itself. Click and HoldFor end with a short Run, so that their results can be read at once.
 */
#pragma once

#include "app/net/NetworkGround.h"
#include "player/AttributeContainer.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/heroes/CharacterButton.h"

// The game of a rich player with many heroes. Paths count from the screen that was entered.
class HeroGround : public NetworkGround {
protected:
    HeroGround() : NetworkGround("collector") {}

    void Enter(const char* screen, const char* inside = "Content") {
        Get<BaseFrame>(screen).SetOn();
        canvas = At(screen).Find(inside);
        Run(0.4);
    }
    void Click(const char* path) {
        Tap(path);
        Run(0.04);
    }
    void HoldFor(const char* path, double seconds) {
        // Taken once, since the button may move or vanish while it is held.
        Vec2 middle = At(path).rect->WorldBox().Center();
        Hold(middle, true);
        Run(seconds);
        Hold(middle, false);
        Run(0.04);
    }

    static AttributeContainer& Hero(const char* id) { return *Player().GetAttrByUniqueId(id); }
    // AddLong takes an amount to add: with 500 held, SetGold(0) adds -500.
    static void SetGold(int64_t gold) { Player().AddLong("gold", gold - Record().gold); }

    std::vector<CharacterButton*> ButtonsIn(const char* list) {
        return At(list).GetComponentsInChildren<CharacterButton>(true);
    }
    CharacterButton& ButtonOf(const char* list, const char* id) {
        for (CharacterButton* button : ButtonsIn(list))
            if (button->attributeContainer.Get() == &Hero(id))
                return *button;
        throw std::runtime_error(std::string(id) + " is not in the list");
    }
};
