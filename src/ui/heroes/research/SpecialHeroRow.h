#pragma once

#include "engine/ui/Label.h"

class AttributeContainer;
class CharacterButton;
class CharacterSpecialPanel;
class LivingHero;

// The heroes above the special abilities, the strongest first; a tap chooses whose they are.
// Whoever was newly chosen on the hero screen is chosen here too.
class SpecialHeroRow : public Component {
    COMPONENT(SpecialHeroRow, Component, heroParent, panel, livingHero, textName)
    REQUIRED(heroParent, panel, livingHero, textName)

    Ref<SceneObject> heroParent;  // its first child is the pattern of the others
    Ref<CharacterSpecialPanel> panel;
    Ref<LivingHero> livingHero;
    Ref<Label> textName;

    void OnCreated() override;
    void OnEnabled() override;

private:
    void Choose(AttributeContainer& hero);
    void ShowName();
    void OnClickHero(CharacterButton& button);

    Ref<AttributeContainer> ofHeroScreen;  // as it was when the row was last shown
};
