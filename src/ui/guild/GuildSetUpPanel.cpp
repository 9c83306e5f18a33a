/*
 * Collects the name, description, mark and join type of a new guild and founds it for gems. A
 * click checks the form, then a popup shows the price, and agreeing to it runs SetUp. SetUp takes
 * the pledge, sends the request and leaves the deduction to its success handler. isPaying bars
 * further clicks until the request is over.
 */
#include "ui/guild/GuildSetUpPanel.h"

#include "data/GameConst.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/UiSound.h"
#include "ui/guild/GuildWidgets.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(GuildSetUpPanel)

void GuildSetUpPanel::OnCreated() {
    joinTypeRadioMenu->eventSelectItem.Add(this, &GuildSetUpPanel::OnSelectItem);
    textPrice->text = ToStringLC(GameConst::GuildSetUpPrice, "N0");
    buttonSetUp->eventClick.Add(this, &GuildSetUpPanel::OnClickSetUp);
    GuildWidgets::WatchInput(this, *inputGuildName, *textGuildNameLength,
                             GameConst::GuildNameLength);
    GuildWidgets::WatchInput(this, *inputDesc, *textDescLength, GameConst::GuildDescLength);
}

void GuildSetUpPanel::OnSelectItem(int idx) {
    joinType = idx;
    UiSound::Play(&AudioClips::costumeSelectSound);
}

void GuildSetUpPanel::OnClickSetUp() {
    if (isPaying)
        return;
    GuildForm form{.name = inputGuildName->Text(), .desc = inputDesc->Text()};
    // Here the spare gems are just looked at; nothing is set aside until the player agrees.
    std::string refusal = form.FoundingRefusal(Pledge::Spare("allDia"));
    if (!refusal.empty())
        return AlertUI::instance->ShowAlert(refusal);
    PopupConfirm::instance->SetTitleAndDescAndPrice(
        LC("길드 설립"), Format(LC("보석을 소모하여\n[{0}] 길드를 설립하시겠습니까?"), form.name),
        ToStringLC(GameConst::GuildSetUpPrice, "N0"), TextReward::Icon(VEKReward::Type::dia), false,
        [this, form] { SetUp(form); });
}

void GuildSetUpPanel::SetUp(const GuildForm& form) {
    // The gems may have gone elsewhere while the popup was open, so the pledge can still fail
    // here.
    auto pledge = Pledge::Take("allDia", GameConst::GuildSetUpPrice);
    if (!pledge)
        return AlertUI::Show("보석이 부족합니다.");
    // Holds a copy of the name and nothing of the panel, so the payment does not depend on the
    // panel being there.
    auto pay = [name = form.name](const Json&) {
        User::instance->userInfo->SubtractDia(GameConst::GuildSetUpPrice, {.eventName = LC("길드"),
                                                                           .type = LC("가입"),
                                                                           .cause = LC("길드 설립"),
                                                                           .detail = name,
                                                                           .result = name});
        SocialWidgets::GoodNews(LC("길드를 설립하였습니다."), 5);
    };
    Json body = Json::Object({{"guildName", form.name},
                              {"guildMarkIdx", markPicker->curGuildMarkIdx},
                              {"guildDesc", form.desc},
                              {"joinType", joinType}});
    // Set after the pledge has succeeded: the early return above would otherwise leave the button
    // dead.
    isPaying = true;
    ServerRequest request{.action = "/setUpGuild", .body = body, .pledge = pledge, .settle = pay};
    request.Send(this).Finally(this, [this] { isPaying = false; });
}
