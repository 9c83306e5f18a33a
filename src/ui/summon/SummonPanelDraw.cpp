/*
 * Carries a pull from the tap on its button to the show of its results. ReqSummon freezes the
 * choice in a Pull and asks the server; the answer leads to RollSummon, which draws, books quests,
 * mileage and experience, pays, presents and saves, in that order. The two Grant methods give the
 * results to the player and note their popup slots in idxList, from which the reveal of heroes and
 * ShowSummonListAni read them later. The names they join go on to Pay for the log.
 */
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/ui/Layout.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/TabMenu.h"
#include "ui/guide/GuideManager.h"
#include "ui/summon/PopupSummonResult.h"
#include "ui/summon/SummonPanel.h"
#include "ui/summon/SummonedCharacters.h"

namespace {
void AppendName(std::string& names, const std::string& name) {
    names += (names.empty() ? "" : ", ") + name;
}

// autoSellOption has one switch for each subRankIdx, and above 0 means sell. An index past its end
// keeps the piece; so does a negative one, which turns into a huge size_t and fails the same test.
bool IsSoldAtOnce(const EquipmentCsvData& piece) {
    const std::vector<int>& option = User::instance->userInfo->autoSellOption;
    size_t letter = size_t(piece.subRankIdx);
    return piece.IsEquipable() && letter < option.size() && option[letter] > 0;
}
}  // namespace

std::string SummonPanel::GetBoxKoStr(const std::string& key) {
    static const std::map<std::string, std::string> names{
        {"summonBox11Equipment", "장비 10회 소환 큐브"},
        {"summonBox11Character", "Brannic 10회 영입권"},
        {"summonBox11Drone", "드론 11회 소환 큐브"},
        {"summonBox34Equipment", "장비 50회 소환 큐브"},
        {"summonBox34Character", "Brannic 50회 영입권"},
        {"summonBox34Drone", "드론 34회 소환 큐브"}};
    // An unknown key gives an empty text, not an error.
    auto found = names.find(key);
    return found == names.end() ? "" : found->second;
}

void SummonPanel::ReqSummon(int idx, bool isRepeated) {
    const PickUpInfo* pickUp = CurrentPickUp();
    // The banner is copied, not pointed to, because the player may change tabs before the server
    // answers and the draw must still use the heroes that were on offer at the tap.
    Pull pull{idx, type, currentTabButton, pickUp ? std::optional(*pickUp) : std::nullopt,
              isRepeated};
    // A box pays for the whole pull, so the pledge is then for 0 gems.
    auto pledge = Pledge::Take("allDia", PaysWithBox(idx) ? 0 : GemPrice(idx));
    ServerRequest{.action = "/checkUpdate",
                  .pledge = pledge,
                  .allow = [this](bool value) { SetButtonInteractables(value); },
                  .show = [this, pull](const Json&) { RollSummon(pull); },
                  .refused = ServerRequest::SayNothing,
                  .failed = ServerRequest::Logs("소환 실패.")}
        .Send(this);
}

// The results lie over the tab that they belong to, and "again" there means the same once more.
void SummonPanel::ReturnToTabOf(const Pull& pull) {
    // A tab's place among its siblings is read as its Type, so the order of the tabs in the scene
    // must follow that enum.
    if (pull.type != type)
        for (TabItem* tab : equipmentSubTabMenu->tabItems)
            if (Type(tab->object->SiblingIndex()) == pull.type)
                tab->Activate(true);
    // A banner whose button has been hidden meanwhile is not opened again; the pull still draws
    // with its own copy of the heroes.
    if (pull.banner && pull.banner != currentTabButton && pull.banner->object->ActiveSelf())
        _OnClickPickUpTab(*pull.banner);
}

void SummonPanel::RollSummon(const Pull& pull) {
    if (GuideManager::instance)
        GuideManager::instance->RefreshGuide();
    const int idx = pull.idx;
    // An automatic pull whose answer comes after the player has stopped the series is dropped
    // here, before anything is drawn or paid. The range check guards summonCounts and the other
    // tables of three that idx reads below.
    if (idx < 0 || idx > 2 || (pull.isRepeated && !popupSummonResult->IsAutoRunning()))
        return;
    // The code below draws, counts and logs by the panel's own type and not by pull.type, so the
    // panel has to be back on the right tab first.
    ReturnToTabOf(pull);
    lastPickUp = pull.pickUp;
    // Gems may have been spent while the server was asked.
    bool withBox = PaysWithBox(idx);
    if (!withBox && !CheckPrice(idx))
        return;
    User& user = *User::instance;
    int gems = GemPrice(idx), count = summonCounts[size_t(idx)];
    // Only the number in the record falls here. Pay sends the update event and the log row for it,
    // once the names of the results are known.
    if (withBox)
        --user.userInfo->IntField(EnumName(Kind().Box(idx)));

    popupSummonResult->SetOn(false);
    popupSummonResult->SetSummonPanelAndSummonIdx(*this, idx);
    // The Grant methods take the size of idxList as the next slot, so it must be empty for the
    // slots to start at 0 again.
    idxList.clear();
    // Drawn before AddSummonExp below, so a pull uses the level reached before it, and
    // IsFirstHunterScout still sees the old experience.
    std::string names = type == Type::character
                            ? GrantHeroes(count, pull.pickUp ? &*pull.pickUp : nullptr)
                            : GrantEquipment(count);
    // Each result counts for up to three quests: 50 weapons add 50 to summon, 50 to the weapons'
    // own mission and 50 to summonEquipment. Heroes and drones stop at the first two.
    user.AddQuestCount(QuestMission::summon, count);
    user.AddQuestCount(Kind().mission, count);
    if (type != Type::character && type != Type::drone)
        user.AddQuestCount(QuestMission::summonEquipment, count);

    user.AddInt("mileage", Kind().Mileages()[size_t(idx)]);
    user.AddSummonExp(type, GameConst::SummonExps[size_t(idx)]);
    RefreshInfo();
    RefreshNotice();  // who has left this screen sees the dot at its door
    popupSummonResult->RefreshExpAndLevel(.3f);
    // Pay reads level, experience and mileage for the log, so it comes after they have been
    // raised.
    Pay(idx, withBox, gems, names);
    Present();
    // Saved last, so that the record has both the results and what they cost.
    GameSaveDataManager::instance->SaveToServerNow(false);
}

std::string SummonPanel::GrantHeroes(int count, const PickUpInfo* pickUp) {
    User& user = *User::instance;
    int level = user.GetSummonLevel(type), ceiling = user.userInfo->ceilingCount;
    HeroPull pull{count, level, IsFirstHunterScout(level, user.GetSummonExp(type)), pickUp};
    std::string names;
    // DrawHeroes runs once, before the first pass of the loop, and moves ceiling on through the
    // whole pull. The record therefore gets only the end value, after the loop.
    for (const CharacterCsvData* hero : DrawHeroes(pull, ceiling, Random::rules)) {
        int slot = int(idxList.size());
        popupSummonResult->SetResultCharacter(*hero, user.PickCharacter(*hero, -1), slot);
        idxList.push_back(slot);
        AppendName(names, hero->name);
    }
    user.userInfo->ceilingCount = ceiling;
    user.InvokeEventUpdateUserInfoInt("ceilingCount", ceiling, true);
    return names;
}

std::string SummonPanel::GrantEquipment(int count) {
    User& user = *User::instance;
    std::string names;
    for (const EquipmentCsvData* piece :
         DrawEquipment(count, user.GetSummonLevel(type), Random::rules)) {
        // A piece that is sold at once still takes a slot, marked as sold, and has its name in the
        // log, so a pull of 10 fills 10 slots either way.
        bool isSold = IsSoldAtOnce(*piece);
        if (isSold)
            user.GetIngotAndExtractionByEquipment(*piece, nullptr, nullptr);
        else
            user.PickEquipment(*piece, 1);
        int slot = int(idxList.size());
        popupSummonResult->SetResultEquipment(piece->uniqueId, slot, isSold);
        idxList.push_back(slot);
        AppendName(names, piece->name);
    }
    return names;
}

void SummonPanel::Pay(int idx, bool withBox, int gems, const std::string& names) {
    User& user = *User::instance;
    UserLogRow log{.eventName = "소환",
                   .type = GetTypeKoStr(type),
                   .cause = Format("{0}회 소환", summonCounts[size_t(idx)]),
                   .level = user.GetSummonLevel(type),
                   .count = user.GetSummonExp(type),
                   .result = names};
    // Works on the one row by reference: a call replaces the three resource fields and leaves the
    // rest as it stands.
    auto write = [&log](const std::string& resourceType, int resource, int delta) {
        log.resourceType = resourceType;
        log.resource = resource;
        log.resourceDelta = delta;
        HttpNetworkManager::instance->ReqInfoUserLog(log);
    };
    if (withBox) {
        std::string key = EnumName(Kind().Box(idx));
        // The box was taken off in RollSummon, so GetSummonBox already gives what is left, and -1
        // is the step that led there.
        user.InvokeEventUpdateUserInfoInt(key, GetSummonBox(idx), true);
        write(GetBoxKoStr(key), GetSummonBox(idx), -1);
    } else {
        user.userInfo->SubtractDia(gems, log);
    }
    // The names belong to the row of the payment; the row for mileage goes out without them. A
    // single pull writes no mileage row at all.
    log.result.clear();
    if (idx > 0)
        write("마일리지", user.userInfo->mileage, Kind().Mileages()[size_t(idx)]);
}

void SummonPanel::Present() {
    PopupSummonResult& popup = *popupSummonResult;
    popup.Frame->SetLocalScale({1, 1, 1});
    popup.SetReadyAni();
    Layout::Rebuild(*popup.itemParent->rect);
    popup.RefreshSaveOriPos();
    popup.StopAllEffects();
    // Heroes come one by one, unless the next automatic pull would cut that short; the switch
    // that ends those pulls lies under the reveal.
    popup.summonedCharacters->object->SetActive(false);
    // The reveal calls ShowSummonListAni itself when it closes, so the list must not be started
    // here as well.
    if (type == Type::character && !popup.IsAutoRunning())
        popup.summonedCharacters->Begin(popup, *this);
    else
        ShowSummonListAni();
}

void SummonPanel::ShowSummonListAni() {
    int total = int(idxList.size());
    for (int position = 0; position < total; ++position)
        popupSummonResult->ShowSummonAni(idxList[size_t(position)], position, total);
    // Set back after the list has been gone through, so the next pull does not begin with the
    // values of this one.
    popupSummonResult->maxRank = popupSummonResult->maxRankIdx = -1;
}
