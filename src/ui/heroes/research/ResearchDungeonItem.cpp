/*
 * Runs the research of one dungeon, which costs material and time and can be finished early for
 * more material. Starting and finishing early both go through Ask, and the player's data changes
 * after the server has agreed. Those changes sit in free functions that take copies of id and
 * price, so they do not need the item to exist any more. SetResearchDungeon must come before the
 * first late frame, since OnLateFrame draws the time without testing the row. Texts and material
 * count are redrawn on request, the time in each late frame.
 */
#include "ui/heroes/research/ResearchDungeonItem.h"

#include <algorithm>

#include "battle/units/CharacterIconSystem.h"
#include "core/log/Trace.h"
#include "data/GameConst.h"
#include "data/rules/ResearchRules.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/TimeHelper.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/ResearchTexts.h"

REGISTER_COMPONENT(ResearchDungeonItem)

namespace {
// Asks the server; a refusal is shown, and like an error goes into the player's log by the name
// given for it.
Promise Ask(const char* action, Json body, const char* refused, const char* failed,
            ServerRequest::OnReply settle) {
    auto log = [](const char* detail, const std::string& reason) {
        HttpNetworkManager::instance->ReqInfoUserLog(
            {.eventName = "게임오류", .type = "던전연구", .detail = detail, .result = reason});
    };
    ServerRequest request{.action = action, .body = std::move(body), .settle = std::move(settle)};
    // Copies the pointers to the names, not their characters. That holds because the callers pass
    // string literals, which outlive the request.
    request.refused = [=](const Json& reply) {
        ServerRequest::TellReason(reply);
        log(refused, GetFieldString(reply, "failReason"));
    };
    request.failed = [=](const std::string& error) {
        vn::traceError(error);
        log(failed, error);
    };
    return request.Send();
}

// Never more than is there: some may have been spent while the server was asked.
void Pay(const std::string& id, int64_t price) {
    User& user = *User::instance;
    // With a price of 50 and 30 left, 30 are taken. The minimum is formed before the cast to int,
    // so a large price is first cut to what is held.
    int64_t held = user.GetNonEquipableEquipmentCount(id);
    user.PickEquipment(*EquipmentCsvData::dict.at(id), -int(std::min(price, held)));
}

void OnStarted(const std::string& id, int64_t price) {
    Pay(id, price);
    User::instance->AddQuestCount(QuestMission::startResearchDungeon, 1);
    GameSaveDataManager::instance->SaveToServerNow();
}

void OnCompletedNow(const std::string& id, int cost) {
    User& user = *User::instance;
    // The marker and the running time go before the level rises, so the research is no longer
    // recorded as under way when the upgrade is applied. Saving comes last and covers all of it.
    user.completingResearches.erase(id);
    user.userInfo->myDateTimes.erase(id);
    Pay(id, cost);
    user.UpgradeResearchDungeon(id);
    user.AddQuestCount(QuestMission::researchDungeon, 1);
    // The log names gems, although the material pays.
    HttpNetworkManager::instance->ReqInfoUserLog({.eventName = "성장",
                                                  .type = "던전연구",
                                                  .detail = "즉시완료",
                                                  .resourceType = "보석",
                                                  .resource = double(user.userInfo->dia),
                                                  .resourceDelta = -double(cost),
                                                  .level = user.userInfo->GetUpgrade(id)});
    GameSaveDataManager::instance->SaveToServerNow();
}
}  // namespace

void ResearchDungeonItem::OnCreated() {
    buttonStart->eventClick.Add(this, &ResearchDungeonItem::OnClickStart);
    buttonCompleteNow->eventClick.Add(this, &ResearchDungeonItem::OnClickCompleteNow);
    User::instance->eventChangeUpgrade.Add(this, &ResearchDungeonItem::OnChangeUpgrade);
    User::instance->eventChangeEquipment.Add(this, [this](EquipmentInfo& item) {
        // Compares addresses of table rows, which works because `materialData` points into the
        // equipment table itself.
        if (item.csvData == materialData)
            RefreshMaterial();
    });
}

void ResearchDungeonItem::SetResearchDungeon(const CharacterUpgradeCsvData& row) {
    csvData = &row;
    // One id names the research, its material, its banner and the material's icon, so the
    // equipment table needs a row with the same id.
    materialData = EquipmentCsvData::dict.at(row.uniqueId);
    object->name = row.uniqueId;
    icon->sprite = CharacterIconSystem::GetBanner(row.uniqueId);
    for (Image* image : {imageIconPrice, imageIconCompleteNowPrice, imageIconResource})
        image->sprite = CharacterIconSystem::GetEquipmentIcon(row.uniqueId);
    textBaseDesc->text = ResearchTexts::PerLevel(row);
    RefreshInfo();
    RefreshMaterial();
}

int ResearchDungeonItem::Level() const {
    return User::instance->userInfo->GetUpgrade(csvData->uniqueId);
}

int ResearchDungeonItem::MaterialCount() const {
    return User::instance->GetNonEquipableEquipmentCount(csvData->uniqueId);
}

std::pair<int, int64_t> ResearchDungeonItem::GetUpgradePrice() const {
    return csvData->GetBatchPrice(Level(), upgradeLevel);
}

bool ResearchDungeonItem::IsMaxUpgrade(int level) const { return csvData->IsMaxUpgrade(level); }

bool ResearchDungeonItem::IsRunning() const {
    return User::instance->IsResearchDungeonRunning(csvData->uniqueId);
}

bool ResearchDungeonItem::IsNotice() const {
    // Running or finished research shows no dot, even with enough material in hand.
    return !IsRunning() && !IsMaxUpgrade(Level()) && MaterialCount() >= GetUpgradePrice().second;
}

void ResearchDungeonItem::RefreshNotice() { HeroWidgets::ShowDot(*iconNotice, IsNotice()); }

void ResearchDungeonItem::OnChangeUpgrade(const std::string& uniqueId, int) {
    if (!csvData || uniqueId != csvData->uniqueId)
        return;
    RefreshInfo();
    // The effect comes with a sound, so an item that is not on screen just redraws.
    if (object->ActiveInHierarchy())
        ShowUpgradeEffectAni();
}

void ResearchDungeonItem::OnLateFrame() {
    if (std::exchange(_reserveRefreshInfo, false))
        _RefreshInfo();
    if (std::exchange(_reserveRefreshMaterial, false))
        textResource->text = ToStringLC(MaterialCount(), "N0");
    // Drawn without a request, because the remaining time moves on though no event reports it.
    RefreshTimeInfo();
}

void ResearchDungeonItem::_RefreshInfo() {
    int level = Level();
    bool isMax = IsMaxUpgrade(level);
    textTitle->text = Format(csvData->name, csvData->GetUpgradeAddValue(level));
    textDesc->text = ResearchTexts::AtLevel(*csvData, level);
    textLevel->text = HeroWidgets::LevelText(level, isMax);
    textPrice->text = isMax ? "-" : ToStringLC(GetUpgradePrice().second, "N0");
    textPriceTitle->text = LC(isMax ? "연구 완료" : "연구");
    HeroWidgets::ShowMax(*buttonStart, isMax);
    // Finished research has no time to tell, so both labels go, and the gauge together with its
    // frame.
    for (SceneObject* time : {textRemainTimeTitle->object, textRemainTime->object,
                              gaugeResearchDungeonRemainTime->object->Parent()})
        time->SetActive(!isMax);
}

void ResearchDungeonItem::RefreshTimeInfo() {
    const User& user = *User::instance;
    const std::string& id = csvData->uniqueId;
    bool running = IsRunning();
    float remain = user.GetResearchDungeonRemainTime(id);
    textRemainTimeTitle->text = LC(running ? "남은 시간" : "소요 시간");
    // Before the start this is the time needed, shown in the shorter hour form from
    // ResearchDungeonMaxTime upwards. A running countdown keeps the full form whatever its length.
    textRemainTime->text = !running && remain >= GameConst::ResearchDungeonMaxTime
                               ? TimeHelper::GetTimeLocalStringHourSimple(int(remain))
                               : TimeHelper::GetTimeLocalString(int(remain));
    textRemainTime->color = Color::Rgb(running ? 0x7FDCFF : 0xFFF6E6);
    gaugeResearchDungeonRemainTime->fillAmount = user.GetResearchDungeonRemainRate(id);
    if (running) {
        // Worked out anew each time from the current unit price, so the label and the "Enough"
        // mark follow the countdown. Holding exactly the cost is enough.
        double cost = ResearchRules::CompleteNowPrice(
            user.GetResearchDungeonCompleteNowPriceUnit(id), GetUpgradePrice().second);
        textCompleteNowPrice->text = ToStringLC(cost, "N0");
        buttonCompleteNow->object->Find("Enough")->SetActive(cost <= MaterialCount());
    }
    // `running` alone decides between the two buttons, so one of them is shown and the other
    // hidden.
    objectRunning->SetActive(running);
    buttonCompleteNow->object->SetActive(running);
    buttonStart->object->SetActive(!running);
}

void ResearchDungeonItem::SetButtonsInteractable(bool value) {
    buttonStart->interactable = buttonCompleteNow->interactable = value;
}

void ResearchDungeonItem::OnClickStart() {
    if (IsRunning())
        return;
    if (IsMaxUpgrade(Level()))
        return AlertUI::Show("더 이상 연구할 수 없습니다.");
    int64_t price = GetUpgradePrice().second;
    if (MaterialCount() < price)
        return AlertUI::Show("재료가 부족합니다.");
    UiSound::Play(&AudioClips::levelUpSound);
    // Both buttons stay off until the answer is there, so a second press cannot send the request
    // again.
    SetButtonsInteractable(false);
    const std::string& id = csvData->uniqueId;
    // The price of the moment of the click goes into the callback, so the payment does not depend
    // on what the item shows when the reply arrives.
    Ask("/startResearchDungeon", Json::Object({{"uniqueId", id}}), "시작 실패", "시작 예외",
        [id, price](const Json&) { OnStarted(id, price); })
        .Finally(this, [this] {
            SetButtonsInteractable(true);
            RefreshInfo();
        });
}

void ResearchDungeonItem::OnClickCompleteNow() {
    // Unit and cost are fixed when the question is asked. The player pays the sum that was shown,
    // and the server gets the unit it was worked out from, however long the question stands.
    double unit = User::instance->GetResearchDungeonCompleteNowPriceUnit(csvData->uniqueId);
    double cost = ResearchRules::CompleteNowPrice(unit, GetUpgradePrice().second);
    if (cost > MaterialCount())
        return AlertUI::Show("재료가 부족합니다.");
    PopupConfirm::instance->SetTitleAndDescAndPrice(
        LC("안내"), LC("재료를 소모하여 즉시 완료하시겠습니까?"), ToStringLC(cost, "N0"),
        imageIconPrice->sprite, false, [self = Ref(this), unit, cost] {
            if (self)
                self->CompleteNow(unit, int(cost));
        });
}

// Inserting the id into `completingResearches` marks the research as being finished. The insertion
// fails if the id is already there, which stops a second request; research that has ended is
// turned away before it is marked.
void ResearchDungeonItem::CompleteNow(double unit, int cost) {
    User& user = *User::instance;
    const std::string& id = csvData->uniqueId;
    // Its time may have run out while the question stood. From here on it no longer ends by itself.
    if (!user.userInfo->myDateTimes.contains(id) || !user.completingResearches.insert(id).second)
        return;
    UiSound::Play(&AudioClips::upgradeSound);
    SetButtonsInteractable(false);
    // The mark is removed after a refusal or an error too, and even if the item is gone; otherwise
    // this research could not be finished early again. After success OnCompletedNow has already
    // erased it, and erasing once more does nothing.
    Ask("/completeResearchDungeon", Json::Object({{"uniqueId", id}, {"unit", unit}}),
        "즉시완료 실패", "즉시완료 예외", [id, cost](const Json&) { OnCompletedNow(id, cost); })
        .FinallyAlways([id] { User::instance->completingResearches.erase(id); })
        .Finally(this, [this, before = Level()] {
            SetButtonsInteractable(true);
            // Refusals and errors end up here as well, so listeners are told only if the level has
            // really risen.
            if (Level() > before)
                eventUpgrade(*this);
        });
}

// Called from OnChangeUpgrade, so a level gained plays the same effect whether the player paid to
// finish or the time ran out.
void ResearchDungeonItem::ShowUpgradeEffectAni() {
    HeroWidgets::ShowPurchase(itemFrame, {icon->object, textDesc->object, buttonStart->object},
                              fxUpgrade);
    UiSound::Play(&AudioClips::upgradeSound);
}
