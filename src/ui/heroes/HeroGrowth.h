#pragma once

#include <string>

class AttributeContainer;
class Component;
struct CharacterInfo;

// Levels for gold and stars for fragments, as the hero screen and the panel of the battle sell
// them.
namespace HeroGrowth {

// Two buttons take turns every ten levels, so that a held one stops there.
constexpr bool UsesSecondButton(int level) { return level / 10 % 2 == 1; }

// Below the player's level cap, and the gold suffices.
bool CanLevelUp(const CharacterInfo& hero);
// Tells the player when a hero or a piece of this level can rise no further.
bool RefuseAtLevelCap(int level);
// Shows the plate "Limit" of a key or page while this level is at the player's cap and research can
// still lift that.
void ShowLimit(const Component& owner, int level);
// Pays and raises; a refusal is told to the player.
bool LevelUp(AttributeContainer& hero);

int FragmentsOf(const CharacterInfo& hero);
bool HasAllStars(const CharacterInfo& hero);
int StarPrice(const CharacterInfo& hero);  // of a hero who can still get one
bool CanRaiseStar(const CharacterInfo& hero);
// "7/15": fragments held and needed.
std::string StarPriceText(const CharacterInfo& hero);
bool RaiseStar(AttributeContainer& hero);

// A hero with all stars gives a dark matter for each fragment. Answers how many.
int ExchangeFragments(const CharacterInfo& hero);

// The tutorial keeps stars locked until its lesson about them has begun.
bool IsStarLocked(int playersLesson, int guidesLesson, int confirmedSpeech);

}  // namespace HeroGrowth
