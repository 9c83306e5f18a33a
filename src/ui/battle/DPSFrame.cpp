/*
 * Fills the damage meter from the stage's totals, with each cell standing for the party place of
 * the same index. A stage start assigns the heroes to the cells and refreshes the numbers, and
 * OnLateFrame then refreshes only the numbers. GetRows does the sums without touching a widget, so
 * gauge and text come from one result.
 */
#include "ui/battle/DPSFrame.h"

#include "battle/stage/StageSystem.h"
#include "battle/units/CharacterIconSystem.h"
#include "data/text/NumberHelper.h"
#include "engine/loop/Clock.h"
#include "engine/text/Format.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(DPSItem)
REGISTER_COMPONENT(DPSFrame)

void DPSItem::SetCharacter(const std::string& heroId) {
    uniqueId = heroId;
    object->SetActive(true);
    imageCharacter->sprite = CharacterIconSystem::GetChracterIcon(heroId);
}

void DPSItem::SetNull() {
    uniqueId.clear();
    object->SetActive(false);
    SetGauge(0, "");
}

void DPSItem::SetGauge(float fillAmount, const std::string& text) {
    imageGauge->fillAmount = fillAmount;
    textDPS->text = text;
}

// Gives a row for each of the five places; those past partySize keep a share of 0 and no text,
// though their damage still counts in the sum. Damages of 300 and 100 give shares of 0.75 and
// 0.25, shown as 75.0% and 25.0%. Before any damage the sum is 0, and the shares are set to 0
// instead of dividing by it.
std::vector<DPSFrame::Row> DPSFrame::GetRows(const std::array<double, 5>& damages,
                                             size_t partySize) {
    double sum = 0;
    for (double damage : damages)
        sum += damage;
    std::vector<Row> rows(damages.size());
    for (size_t i = 0; i < rows.size() && i < partySize; ++i) {
        rows[i].share = sum > 0 ? float(damages[i] / sum) : 0;
        rows[i].text = Format("{0} ({1:N1}%)", NumberHelper::GetNumString(damages[i], 0),
                              float(sum > 0 ? damages[i] / sum * 100 : 0));
    }
    return rows;
}

void DPSFrame::OnCreated() {
    for (DPSItem* item : object->GetComponentsInChildren<DPSItem>(true))
        dPSItems.emplace_back(item);
    StageSystem::instance->eventStartStage.Add(this, &DPSFrame::OnStartStage);
    // Fills the cells at once instead of waiting for the next stage to start.
    RefreshCharacters();
    RefreshDPS();
}

void DPSFrame::RefreshCharacters() {
    const auto& party = StageSystem::instance->battleCharacters[0];
    for (size_t i = 0; i < dPSItems.size(); ++i) {
        // A place beyond the party and an empty reference within it are treated alike: the cell is
        // cleared and hidden.
        const AttributeContainer* hero = i < party.size() ? party[i].Get() : nullptr;
        if (hero)
            dPSItems[i]->SetCharacter(hero->UniqueId());
        else
            dPSItems[i]->SetNull();
    }
}

void DPSFrame::RefreshDPS() {
    const StageSystem& stage = *StageSystem::instance;
    std::vector<Row> rows =
        GetRows(stage.dealedDamageForDPSMeters, stage.battleCharacters[0].size());
    for (size_t i = 0; i < dPSItems.size() && i < rows.size(); ++i)
        dPSItems[i]->SetGauge(rows[i].share, rows[i].text);
}

void DPSFrame::OnLateFrame() {
    remainRefreshTime -= Clock::RealDelta();
    if (remainRefreshTime > 0)
        return;
    // The wait starts over at a full second, so a long frame causes one refresh and no catching
    // up.
    remainRefreshTime = 1;
    RefreshDPS();
}
