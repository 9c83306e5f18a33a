// What fills the gallery's team battles and its profile of another player.

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/social/profile/PopupOtherUserInfo.h"
#include "ui/social/ranking/BattlePVPHistoryDay.h"
#include "ui/social/ranking/BattlePVPUI.h"

// Three opponents as cards, as banners and as past battles. A tap on a banner chooses one.
class TeamBattleSample : public Component {
    COMPONENT(TeamBattleSample, Component)

    void OnFirstRun() override {
        const BattlePVPHistoryInfo battles[] = {{12, 1, 1520, 0, "Acorn", "WarriorR", 1480},
                                                {14, 0, 1495, 1, "Juniper", "PriestR", 1610},
                                                {1204, 1, 980, 1, "Waffle", "ArcherR", 940}};
        cards = ListEntries::Of<BattlePVPUI>(*object);
        banners = ListEntries::Of<BattleUserBanner>(*object);
        auto rows = ListEntries::Of<BattlePVPHistoryItem>(*object);
        // The index ties each battle to its row, card and banner, so the object must hold at least
        // three of each. The calls to at check this before the same index is used without a check.
        for (int i = 0; i < int(std::size(battles)); ++i) {
            rows.at(i)->SetHistory(battles[i]);
            Fill(*cards.at(i), battles[i], i);
            Fill(*banners.at(i), battles[i], i);
            banners[i]->imageProfile->sprite =
                CharacterIconSystem::GetChracterIcon(battles[i].profileImageId);
            banners[i]->eventClickButton.Add(this, &TeamBattleSample::Choose);
        }
    }

private:
    // The auto parameter lets one body serve cards and banners, which have these fields in common.
    // The idx stored here is what Choose compares later.
    static void Fill(auto& widget, const BattlePVPHistoryInfo& battle, int idx) {
        widget.idx = idx;
        widget.textRank->text = SocialWidgets::PlaceText(battle.rank);
        widget.textName->text = battle.userNickName;
        widget.textPoint->text = ToStringLC(battle.otherPvpPoint, "N0");
        // The samples carry no power, so it is derived from the points: 1480 points give 177600.
        // The factor is a double, so the product is one too.
        widget.textPower->text = SocialWidgets::PowerText(battle.otherPvpPoint * 120.);
    }

    // Marks the card and the banner of the chosen index together and clears the mark on the rest.
    // Both lists must keep the order in which they were filled, with a banner for each card.
    void Choose(BattleUserBanner& chosen) {
        for (int i = 0; i < int(cards.size()); ++i) {
            cards[i]->imageSelected->SetActive(i == chosen.idx);
            banners[i]->imageSelected->SetActive(i == chosen.idx);
        }
    }

    std::vector<Ref<BattlePVPUI>> cards;
    std::vector<Ref<BattleUserBanner>> banners;
};
REGISTER_COMPONENT(TeamBattleSample)

// The first skills of the table, and equipment from weak to strong.
class OtherUserSample : public Component {
    COMPONENT(OtherUserSample, Component)

    void OnFirstRun() override {
        PopupOtherUserInfo& popup = *GetComponent<PopupOtherUserInfo>();
        auto skills = SkillCsvData::listDict.begin();
        const char* icons[] = {"FireBall", "MultiHeal", "Lightning"};
        // The iterator moves through the table's groups in step with the icons and takes the first
        // row of each, so the table needs at least three groups. The pictures are chosen by name,
        // independently of those rows.
        for (size_t i = 0; i < std::size(icons); ++i, ++skills) {
            popup.equipedSkills.at(i)->csvData = skills->second.at(0);
            popup.equipedSkills[i]->icon->sprite = CharacterIconSystem::GetSkillIcon(icons[i]);
        }
        const auto& pieces = EquipmentCsvData::subRankEquipmentList;
        // Spreads the slots evenly over the list: 60 pieces and 6 slots would give the indexes 0,
        // 10, 20, 30, 40 and 50. Multiplying before dividing keeps the steps even when the sizes
        // do not divide, and the index stays below the size. An empty list is not allowed.
        for (size_t i = 0; i < popup.equipedItems.size(); ++i)
            popup.equipedItems[i]->SetEquipmentCsvData(
                pieces.at(i * pieces.size() / popup.equipedItems.size()), 1);
    }
};
REGISTER_COMPONENT(OtherUserSample)
