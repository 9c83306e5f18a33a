/*
 * Keeps the list of monster entries and the notice dots above it. OnCreated listens to User for
 * changes of equipment, upgrades and cleared chapters, then builds the entries, over several
 * frames where the language needs it. Each change passes down to the entries it concerns, whose
 * dots are then gathered into the dot of the page and that of the button. "Research all" goes by
 * those same dots, so they must be up to date before it is clicked.
 */
#include "ui/heroes/research/CharacterMonsterPanel.h"

#include <algorithm>

#include "core/async/DelayCall.h"
#include "core/collections/DictionaryExtensions.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "core/present/Sparkle.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/HeroWidgets.h"
#include "ui/heroes/research/PopupMonsterResult.h"

REGISTER_COMPONENT(CharacterMonsterPanel)

namespace {
// Some materials, such as those of the exchange, belong to no monster.
EquipmentCsvData::List ResearchedMaterials() {
    // The list is a copy, so erasing from it leaves the table whole.
    EquipmentCsvData::List rows = DictionaryExtensions::FindOrEmpty(
        EquipmentCsvData::typeListDict, EquipmentCsvData::Type::material);
    std::erase_if(rows, [](const EquipmentCsvData* row) {
        return !CharacterUpgradeCsvData::dict.contains(row->uniqueId);
    });
    return rows;
}

// Languages with thousands of signs take long to lay out, so they get nine entries a frame.
size_t EntriesPerFrame() {
    using Language = LocalizeManager::Type;
    Language language = LocalizeManager::type;
    // SIZE_MAX sets no limit, and BuildNextEntries is then done in one call.
    return language == Language::Zh_Hant || language == Language::JA ? 9 : SIZE_MAX;
}
}  // namespace

void CharacterMonsterPanel::OnCreated() {
    Instance = this;
    buttonUpgradeAll->eventClick.Add(this, &CharacterMonsterPanel::OnClickUpgradeAll);
    if (buttonDetail)
        buttonDetail->eventClick.Add(this, &CharacterMonsterPanel::OnClickDetail);
    User& user = *User::instance;
    user.eventChangeEquipment.Add(this, [this](EquipmentInfo& info) { OnChangeEquipment(&info); });
    user.eventChangeUpgrade.Add(this, [this](const std::string& uniqueId, int) {
        if (CharacterMonsterItem* entry = EntryOf(uniqueId))
            entry->RefreshInfo();
    });
    // A cleared chapter can open research for any entry, hence all are refreshed.
    user.eventClearedChapter.Add(this, [this] { OnChangeEquipment(nullptr); });
    BuildNextEntries();
}

void CharacterMonsterPanel::BuildNextEntries() {
    EquipmentCsvData::List rows = ResearchedMaterials();
    // The number of entries built so far is also the index of the next row, so each call goes on
    // where the last one stopped. This needs the same rows in the same order every time. With 20
    // rows and nine a frame, the calls build 9, 9 and 2.
    for (size_t left = EntriesPerFrame(); left > 0 && monsterItems.size() < rows.size(); --left) {
        auto& entry = ListEntries::At<CharacterMonsterItem>(*characterMonsterParent,
                                                            int(monsterItems.size()));
        entry.SetMaterialData(*rows[monsterItems.size()]);
        monsterItems.emplace_back(&entry);
    }
    OnChangeEquipment(nullptr);
    // Also while the page is closed, or its dot would miss the later entries.
    if (monsterItems.size() < rows.size())
        vn::delayCallIgnoreTimeScale(0, [self = Ref(this)] {
            // The panel may be gone by the time the delayed call runs.
            if (self)
                self->BuildNextEntries();
        });
}

CharacterMonsterItem* CharacterMonsterPanel::EntryOf(const std::string& uniqueId) const {
    for (CharacterMonsterItem* entry : monsterItems)
        if (entry->materialData->uniqueId == uniqueId)
            return entry;
    // Also null for a monster whose entry is not built yet.
    return nullptr;
}

void CharacterMonsterPanel::OnChangeEquipment(const EquipmentInfo* info) {
    for (CharacterMonsterItem* entry : monsterItems)
        if (!info || info->csvData == entry->materialData) {
            // The text can wait for the entry's late frame, but the dot is set now, because
            // RefreshNotice reads it right after the loop and must be right even while the page is
            // closed.
            entry->RefreshMaterial();
            entry->RefreshNotice();
        }
    RefreshNotice();
}

void CharacterMonsterPanel::RefreshNotice() {
    // Asks for the dot's own state rather than computing the prices again.
    bool any = std::ranges::any_of(
        monsterItems, [](CharacterMonsterItem* entry) { return entry->iconNotice->ActiveSelf(); });
    noticeChild->SetNotice(any);
    iconNoticeUpgradeAll->SetActive(any);
}

void CharacterMonsterPanel::OnClickUpgradeAll() {
    std::vector<MonsterUpgradeResult> results;
    for (CharacterMonsterItem* entry : monsterItems)
        if (entry->iconNotice->ActiveSelf()) {
            // Level has to be read before Upgrade changes it, as the popup shows both ends.
            int before = entry->Level();
            entry->Upgrade(false);
            results.push_back({entry->monsterData, before, entry->Level()});
        }
    // No dot means no purchase: the alert comes up, and neither popup nor save follows.
    if (results.empty())
        return AlertUI::Show("재료가 부족합니다.");
    PopupMonsterResult::instance->SetResults(results);
    ShowClickCombineAllEffectAni();
    // One save after the loop covers all the purchases.
    GameSaveDataManager::instance->SaveToServerNow();
}

void CharacterMonsterPanel::ShowClickCombineAllEffectAni() {
    HeroWidgets::Flash(buttonUpgradeAll->object);
    UiSound::Play(&AudioClips::upgradeSound);
}

void CharacterMonsterPanel::OnClickDetail() {
    PopupSimpleConfirm::instance->SetTitleAndDesc(
        LC("몬스터 연구 정보"),
        LC("몬스터 연구 시 주요 능력치들을 올릴 수 있습니다.\n몬스터 연구에는 해당 몬스터가 "
           "떨구는 재료가 필요합니다.\n각 몬스터 연구의 최대 레벨은 100입니다.") +
            "\n" + LC("재료인 인형은 스테이지를 처음 클리어할 때와 인형 상자에서 나옵니다."),
        false, {}, {660, 400}, TextAlign::left);
}

void CharacterMonsterPanel::ShowMonster(const std::string& uniqueId) {
    Ref<CharacterMonsterItem> entry = EntryOf(uniqueId);
    if (!entry)
        return;
    // Holds a Ref and checks it again, since the entry may vanish while the list scrolls.
    auto lightUp = [entry] {
        if (entry)
            TweenVnExtension::DOSparkleColorAdd(
                entry->imageFrame->object, {.duration = .5f, .scale = 1, .ignoreTimeScale = true});
    };
    Tween scroll = TweenVnExtension::DOScrollToItem(
        characterMonsterParent->GetComponentInParent<ScrollRect>(), entry->object);
    // Without a running scroll OnComplete could not be relied on, so the entry lights up at once.
    if (scroll.IsActive())
        scroll.OnComplete(lightUp);
    else
        lightUp();
}
