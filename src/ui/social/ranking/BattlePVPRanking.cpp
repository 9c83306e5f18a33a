/*
 * Shows the ranking of team battles, either the best players or those around the player. Visits
 * and clicks on the two buttons end in RefreshRankings, which sends rankType, 0 for the top and 1
 * for the player's own surroundings, and hands each record of the reply to a row. ShowSwitch,
 * which the battle history uses too, paints the pair of buttons.
 */
#include "ui/social/ranking/BattlePVPRanking.h"

#include "battle/units/CharacterIconSystem.h"
#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "data/tables/CharacterCsvData.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"

REGISTER_COMPONENT(BattlePVPRankingItem)
REGISTER_COMPONENT(BattlePVPRanking)

using namespace SocialWidgets;

// Both buttons are painted on each call, so the earlier choice needs no separate reset. Each must
// have an Image on itself and a Label below it, as neither is tested.
void ShowSwitch(Button& chosen, Button& other, const Sprite* activate, const Sprite* deactivate) {
    for (Button* button : {&chosen, &other}) {
        button->GetComponent<Image>()->sprite = button == &chosen ? activate : deactivate;
        button->object->GetComponentInChildren<Label>(true)->color =
            Color::Rgb(button == &chosen ? 0x3D2B3F : 0xFFF6E6);
    }
}

void BattlePVPRankingItem::SetRanking(const BattleRankingInfo& info) {
    textRank->text = PlaceText(info.rank);
    imageCharacter->sprite = CharacterIconSystem::GetChracterIcon(info.profileImageId);
    imageCharacter->enabled = imageCharacter->sprite != nullptr;
    textName->text = StringUtil::StripTags(info.userNickName);
    textPVPPoint->text = ToStringLC(info.pvpPoint, "N0");
    textVictoryDefeat->text = Format(LC("{0}승{1}패"), info.victory, info.defeat);
    size_t place = 0;
    for (CharacterSimple* portrait : ListEntries::Of<CharacterSimple>(*characterParent)) {
        // The loop follows the portraits, so characters beyond the last portrait are left out.
        // With three characters and five portraits, place stops at 3 and the last two portraits
        // get an empty id.
        std::string id = place < info.characters.size() ? info.characters[place++] : "";
        if (CharacterCsvData::dict.contains(id))
            portrait->iconUI->SetData(id, 0, 1, 0, 0, 0, 0);  // neither level nor stars are told
        else
            portrait->iconUI->SetNullData();
        // Comes after both branches, so the grade stays hidden whether or not the portrait was
        // filled.
        portrait->iconUI->imageGrade->object->SetActive(false);
    }
    // The marker is optional. Names are compared as the records hold them, not in the stripped
    // form shown in textName.
    if (imageMe)
        imageMe->enabled = info.userNickName == User::instance->userInfo->userNickName;
}

void BattlePVPRanking::OnCreated() {
    rankingItems = HiddenRowsOf<BattlePVPRankingItem>(*rankingItemParent);
    buttonTopRanking->eventClick.Add(this, &BattlePVPRanking::OnClickTopRanking);
    buttonMyRanking->eventClick.Add(this, &BattlePVPRanking::OnClickMyRanking);
    ShowSwitch(*buttonTopRanking, *buttonMyRanking, spriteActivate, spriteDeactivate);
}

void BattlePVPRanking::OnClickTopRanking() {
    rankType = 0;
    ShowSwitch(*buttonTopRanking, *buttonMyRanking, spriteActivate, spriteDeactivate);
    RefreshRankings();
}

void BattlePVPRanking::OnClickMyRanking() {
    rankType = 1;
    ShowSwitch(*buttonMyRanking, *buttonTopRanking, spriteActivate, spriteDeactivate);
    RefreshRankings();
}

void BattlePVPRanking::SetButtonInteractable(bool value) {
    VnWidgetExtension::SetInteractableExt(buttonTopRanking, value);
    VnWidgetExtension::SetInteractableExt(buttonMyRanking, value);
}

void BattlePVPRanking::RefreshRankings() {
    // While allow is called with false, neither button can start another request.
    ServerRequest request{.action = "/pvpRanking",
                          .body = Json::Object({{"rankType", rankType}}),
                          .allow = [this](bool value) { SetButtonInteractable(value); },
                          .failed = TellsRankingFailure()};
    request.show = [this](const Json& reply) {
        FillFixedRows<BattleRankingInfo>(rankingItems, reply["rankings"],
                                         std::mem_fn(&BattlePVPRankingItem::SetRanking));
    };
    request.Send(this);
}
