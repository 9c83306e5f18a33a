#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class Skill;

// Each stage level lets one skill of the party grow: this offers up to three, one level after
// another, and chooses by itself when the player wants that. A popup shows what is offered.
class SkillPick : public Component {
    COMPONENT(SkillPick, Component)

    static inline Ref<SkillPick> instance;

    struct Card {
        int characterIdx = 0;  // place in the party
        int skillIdx = 0;      // slot
        bool operator==(const Card&) const = default;
    };
    std::vector<Card> cards;            // offered now; none while nothing is open
    int level = 0;                      // of the stage, that they are for
    std::deque<int> randomSkillStacks;  // levels that wait for their turn
    bool clicking = false;              // a choice has been made and is still shown
    bool byAutoSelect = false;

    Event<> eventOffer, eventClose;
    Event<int, Skill&> eventChoose;  // which card, and the skill that has grown

    bool IsOpen() const { return !cards.empty(); }
    void ShowRandomSkills(int newLevel, bool test = false);  // a test offers three to any party
    void Choose(int card);                                   // a second one is ignored
    Skill& SkillOf(const Card& card) const;

    // Everything that may be offered, best first. Numbers go through the heroes first, then through
    // their skills; `levelOf` says how far one of them has grown.
    struct Question {
        int level, heroCount, guideQuestIdx;
        bool isField;
        int seed;  // the same in a field stage gives the same cards
    };
    static std::vector<int> GetCandidates(const Question& question,
                                          const std::function<int(int)>& levelOf);

    void OnCreated() override;
    void OnFrame() override;

private:
    void OnChangeStageLevel(int level, bool skillEvent);
    void OnStageReset();
    void ShowNextLevel();  // the next one that waits
    void Close();

    float remainSelectTime = 0, remainCloseTime = 0;
};
