/*
 * Rebuilds the diorama's figures from the first party of the running stage whenever it is enabled,
 * and leaves it empty without a stage.
 */
#include "ui/battle/PartyPicture.h"

#include "battle/stage/StageSystem.h"
#include "engine/ui/Diorama.h"
#include "player/AttributeContainer.h"
#include "presentation/BattleSights.h"

REGISTER_COMPONENT(PartyPicture)

// From the left as they stand in the team.
void PartyPicture::OnEnabled() {
    Diorama& picture = *GetComponent<Diorama>();
    // Without this, enabling it again would add the party a second time.
    picture.figures.clear();
    if (!StageSystem::instance)
        return;
    const auto& party = StageSystem::instance->battleCharacters[0];
    for (size_t i = 0; i < party.size(); ++i) {
        DioramaFigure& hero = picture.figures.emplace_back();
        hero.figure = BattleSights::FigureOf(*party[i]->csvData);
        // Centres the row on zero: three heroes with a gap of 1.5 stand at -1.5, 0 and 1.5.
        hero.position.x = (float(i) - float(party.size() - 1) / 2) * gap;
        hero.heading = 14;
        hero.clip = clip;
        hero.offset = float(i) * 0.21f;
    }
}
