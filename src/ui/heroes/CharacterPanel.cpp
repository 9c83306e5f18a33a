/*
 * Runs the hero screen: a sorted list of buttons, the chosen hero's details, and the pages for
 * gear, skills, abilities and story. OnLateFrame carries out the refreshes whose reserve flag is
 * set, the list before the details. Choosing a hero goes through _OnClickCharacterButton, which
 * moves the event subscriptions from the old hero to the new, hands it to the pages and redraws.
 * RefreshExpand moves the panels aside to widen the list.
 */
#include "ui/heroes/CharacterPanel.h"

#include <algorithm>

#include "battle/skills/Skill.h"
#include "battle/stage/StageSystem.h"
#include "core/collections/ListExtensions.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/res/Preferences.h"
#include "player/AttributeContainer.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSort.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/guide/GuideManager.h"
#include "ui/heroes/CharacterAbilityPanel.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/CharacterStoryPanel.h"
#include "ui/heroes/LivingHero.h"
#include "ui/heroes/SkillSimplePanel.h"
#include "ui/items/InventoryPanel.h"

REGISTER_COMPONENT(CharacterPanel)

namespace {
// The list is widened by whole columns of this width, see RefreshExpand.
constexpr int columnWidth = 150;

// Heroes with the smaller number come first.
double SortKey(const AttributeContainer& hero, CharacterPanel::SortType type) {
    using enum CharacterPanel::SortType;
    // Power, grade and level are negated, so that the highest gets the smallest key. A type
    // without a case gives all heroes the same key.
    switch (type) {
        case Equip:
            return StageSystem::instance->GetBattleCharacterIdx(hero);
        case Power:
            return -hero.GetPower();
        case Rank:
            return -hero.Grade();
        case Level:
            return -hero.Level();
        case Element:
            return int(hero.csvData->element);
        case Job:
            return hero.csvData->ruleIdx;
    }
    return 0;
}

void MoveRight(RectTransform& rect, float way) {
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{way, 0});
}
}  // namespace

// Sorts the given list in place. An unknown sort type leaves both the list and the label as they
// were, which also guards the index into the names.
void CharacterPanel::SortCharacter(Heroes& attrsForSort, int sortType, int sortOrder,
                                   Label* textSort) {
    static constexpr const char* names[] = {"출전", "전투력", "등급", "레벨", "속성", "역할"};
    if (sortType < 0 || sortType >= int(std::size(names)))
        return;
    // Each key is worked out once, before sorting, so comparisons don't call SortKey again.
    std::vector<std::pair<double, Ref<AttributeContainer>>> keyed;
    for (const Ref<AttributeContainer>& hero : attrsForSort)
        keyed.emplace_back(SortKey(*hero, SortType(sortType)), hero);
    ListExtensions::StableSort(keyed, [&](const auto& before, const auto& hero) {
        // With sortOrder 1 the smaller key leads: levels 30 and 50 have the keys -30 and -50, so
        // 50 comes first. Equal keys give -1 then, which leaves them in the order they came in.
        return before.first > hero.first ? sortOrder : -sortOrder;
    });
    std::ranges::transform(keyed, attrsForSort.begin(), [](auto& entry) { return entry.second; });
    if (textSort)
        textSort->text = LC(names[sortType]);
}

void CharacterPanel::OnCreated() {
    instance = this;
    // Awakening bathes the hero in light for seconds.
    imageIllust->OwnMaterial().SetFloat(PropertyName("_FlashLimit"), .55f);
    sortType = Preferences::GetInt("__sortType__", 0);
    sortOrder = Preferences::GetInt("__sortOrder__", 1);
    // Labels are matched to stats by the name of their object, inactive ones included. One whose
    // name is not an AttributeType is passed over silently, so renaming it cuts it off.
    for (Label* label : statParent->GetComponentsInChildren<Label>(true))
        if (std::optional<AttributeType> stat = ParseEnum<AttributeType>(label->Name()))
            textStatDict[*stat] = label;
    Listen();
    // These buttons are already in the layout. Those created later are adopted by the callback in
    // _RefreshCharacters.
    for (CharacterButton* button : ListEntries::Of<CharacterButton>(*characterParent))
        Adopt(*button);
    buttonLevelUp->eventClick.Add(this, &CharacterPanel::OnClickLevelUp);
    buttonLevelUp2->eventClick.Add(this, &CharacterPanel::OnClickLevelUp);
    buttonUpgradeStar->eventClick.Add(this, &CharacterPanel::OnClickUpgradeStar);
    buttonChangeFragment->eventClick.Add(this, &CharacterPanel::OnClickChangeFragment);
    buttonSort->eventClick.Add(this, &CharacterPanel::OnClickSort);
    buttonExpand->eventClick.Add(this, &CharacterPanel::OnClickExpand);
    imageElement->GetComponent<Button>()->eventClick.Add(this, [this] {
        constexpr float secondsForLine = 3;
        std::string text =
            LC("불은 자연에, 자연은 물에, 물은 불에 강합니다.\n빛과 어둠은 서로에게 "
               "강합니다.\n강한 쪽은 1.5배의 피해를 줍니다.");
        // The time follows the translated text: two line breaks make three lines, so 3 * 3 = 9
        // seconds.
        Tooltips::ShowFor(*imageElement->object, text,
                          secondsForLine * float(std::ranges::count(text, '\n') + 1));
    });
    upgradeStarEffect->SetActive(false);
    pageTabs->eventActivate.Add(this, [](TabItem&) { Tooltips::ClearChangeStat(); });
    // Called directly, not reserved, so the buttons have their heroes before OnFirstRun picks one.
    _RefreshCharacters();
    RefreshExpand();
}

void CharacterPanel::Listen() {
    // There may be no guide; the screen then works without its events.
    if (GuideManager* guide = GuideManager::instance) {
        guide->eventChangeConfirmedSpeechItemIdx.Add(
            this, &CharacterPanel::OnChangeConfirmedSpeechItemIdx);
        guide->eventNeeds.Add(this, &CharacterPanel::OnGuideNeeds);
    }
    User& user = *User::instance;
    user.eventChangeCharacter.Add(this, &CharacterPanel::OnChangeCharacter);
    user.eventChangeEquipment.Add(this, &CharacterPanel::OnChangeEquipment);
    user.EventUpdateUserInfoLong.Add(this, &CharacterPanel::OnChangeUserInfoLong);
    user.eventChangeTeamCharacters.Add(this, &CharacterPanel::OnChangeTeamCharacters);
    user.eventChangeUpgrade.Add(this, &CharacterPanel::OnChangeUpgrade);
    // A star may also be raised beside the battle.
    user.eventChangeCharacterGrade.Add(this, [this](AttributeContainer& hero) {
        if (&hero == currentAttr.Get())
            skillPanel->SetCurrentAttr(currentAttr);
    });
    StageSystem& stage = *StageSystem::instance;
    stage.eventChangeSkillRandomLevel.Add(this, &CharacterPanel::OnChangeSkillRandomLevel);
    stage.eventStartStage.Add(this, &CharacterPanel::OnStartStage);
}

// To be called once for each button, or a click would be handled twice. The button itself can do
// without a dot, but in this list it must have one.
void CharacterPanel::Adopt(CharacterButton& button) {
    button.eventClick.Add(this, &CharacterPanel::OnClickCharacterButton);
    button.iconNotice->eventChangeNotice.Add(this, [this](bool) { RefreshNotice(); });
    button.imageSelected->SetActive(false);
}

void CharacterPanel::OnFirstRun() {
    // A pending sort is done first, so that the first child really is the first hero of the
    // current order.
    if (_reserveCharacters)
        _RefreshCharacters();
    if (!currentAttr)
        _OnClickCharacterButton(*characterParent->Child(0)->GetComponent<CharacterButton>());
}

void CharacterPanel::OnEnabled() {
    // Stat changes are listened to only while the screen is enabled; OnDisabled is the
    // counterpart.
    User::instance->eventChangeStat.Add(this, &CharacterPanel::OnChangeStat);
    inventoryPanel->RefreshEquippedItems();
    // The gear is in front, and those who have grown stand in their new places.
    pageTabs->tabItems[0]->Activate(true);
    RefreshCharacters();
    RefreshFragment();  // the tutorial may have gone on meanwhile
}

void CharacterPanel::OnDisabled() {
    // The user may be gone before this screen when everything is torn down.
    if (User::instance)
        User::instance->eventChangeStat.Remove(this, &CharacterPanel::OnChangeStat);
}

// The list goes first: it may move the choice to another button, which redraws the details itself.
void CharacterPanel::OnLateFrame() {
    if (_reserveCharacters)
        _RefreshCharacters();
    if (_reserveCharacterInfo)
        _RefreshCharaterInfo();
    if (_reserveFragment)
        _RefreshFragment();
}

void CharacterPanel::OnDestroyed() {
    // Unsubscribing needs the hero, so it comes before the reference is cleared.
    SetAttributeEvent(currentAttr, false);
    currentButton = nullptr;
    currentAttr = nullptr;
    HandToPages(nullptr);
}

// --- the list

void CharacterPanel::_RefreshCharacters() {
    _reserveCharacters = false;
    attrsForSort = User::instance->GetAttrsForPowerSort();
    SortCharacter(attrsForSort, sortType, sortOrder, textSort);
    CharacterButton* chosen = nullptr;
    // Heroes are dealt to the buttons by index, so after a new sort a button may show another
    // hero. Buttons are added when there are more heroes than before.
    for (size_t i = 0; i < attrsForSort.size(); ++i) {
        auto& button = ListEntries::At<CharacterButton>(
            *characterParent, int(i), [this](CharacterButton& added) { Adopt(added); });
        button.SetAttributeContainer(attrsForSort[i]);
        if (attrsForSort[i].Get() == currentAttr.Get())
            chosen = &button;
    }
    // The mark has to follow the hero. If it moved from the third button to the first, the first
    // is chosen now; if it kept its button, the call returns at once.
    if (chosen)
        _OnClickCharacterButton(*chosen);
    RefreshNotice();
}

// Null if no button shows that hero. Empty buttons are skipped.
CharacterButton* CharacterPanel::FindButton(const std::string& heroId) const {
    for (CharacterButton* button : ListEntries::Of<CharacterButton>(*characterParent))
        if (button->attributeContainer && button->attributeContainer->UniqueId() == heroId)
            return button;
    return nullptr;
}

// The sound belongs to the player's click; the screen's own choices use the silent variant.
void CharacterPanel::OnClickCharacterButton(CharacterButton& button) {
    _OnClickCharacterButton(button);
    UiSound::Play(&AudioClips::tabButtonSound);
}

void CharacterPanel::_OnClickCharacterButton(CharacterButton& button) {
    // The button is compared, not the hero, so a hero that was dealt to another button is still
    // taken over.
    if (&button == currentButton.Get() || !button.attributeContainer)
        return;
    Tooltips::ClearChangeStat();  // it was about another hero
    if (currentButton)
        currentButton->imageSelected->SetActive(false);
    // Must run while currentAttr is still the old hero, or its events would go on refreshing this
    // screen.
    SetAttributeEvent(currentAttr, false);
    currentButton = &button;
    currentAttr = button.attributeContainer;
    HandToPages(currentAttr);
    button.imageSelected->SetActive(true);
    SetAttributeEvent(currentAttr, true);
    shownPower = 0;
    // Redrawn at once, so the old hero's details don't stay beside the new mark.
    _RefreshCharaterInfo();
    // These may still be playing for the hero shown before.
    for (SceneObject* effect : {upgradeStarEffect.Get(), levelUpEffect.Get()})
        if (effect)
            effect->SetActive(false);
}

// Also called with null from OnDestroyed, when a page may already be gone; hence the tests.
void CharacterPanel::HandToPages(AttributeContainer* hero) {
    if (inventoryPanel)
        inventoryPanel->SetCurrentAttr(hero);
    if (skillPanel)
        skillPanel->SetCurrentAttr(hero);
    if (abilityPanel)
        abilityPanel->SetCurrentAttr(hero);
    if (storyPanel)
        storyPanel->SetCurrentAttr(hero);
}

// Adding and removing share one list of events, so the two can't drift apart. A null hero is
// accepted, as before the first choice.
void CharacterPanel::SetAttributeEvent(AttributeContainer* attr, bool add) {
    if (!attr)
        return;
    for (Event<>* event : {&attr->eventChangeExp, &attr->eventChangeLevel, &attr->eventChangeGrade,
                           &attr->eventChangeUpgrade, &attr->eventChangeEquipment})
        if (add)
            event->Add(this, &CharacterPanel::RefreshCharaterInfo);
        else
            event->Remove(this, &CharacterPanel::RefreshCharaterInfo);
}

// Heroes who joined while the screen was closed have no button yet, and count all the same.
void CharacterPanel::RefreshNotice() {
    bool any = std::ranges::any_of(characterParent->Children(), [](SceneObject* child) {
        return child->GetComponent<CharacterButton>()->iconNotice->IsNotice();
    });
    const Heroes& owned = User::instance->attrList;
    // With 10 heroes in the sorted list and 12 owned, those at 10 and 11 are checked directly.
    // This counts on newcomers being at the end of attrList. The loop stops at the first hero that
    // can grow.
    for (size_t i = attrsForSort.size(); i < owned.size() && !any; ++i)
        any = CharacterButton::CanGrow(*owned[i]);
    noticeChildAllCharacter->SetNotice(any);
}

void CharacterPanel::OnClickExpand() {
    SetExpand(!expand);
    UiSound::Play(&AudioClips::costumeSelectSound);
}

void CharacterPanel::SetExpand(bool value) {
    // An unchanged value is neither stored nor laid out again.
    if (value == expand)
        return;
    expand = value;
    Preferences::SetInt("__expand__", expand);
    if (expand)
        inventoryPanel->UnselectItem();  // the back key would close the card that nobody sees
    RefreshExpand();
}

// Moves things only by the difference to what was applied last time, so a second call in the same
// state moves nothing. The two modified widths hold that amount and must be changed only together
// with the layout.
void CharacterPanel::RefreshExpand() {
    float width = expand ? infoPanels->Size().x : 0;
    // Integer division cuts to whole columns: 700 of free width gives 700 / 150 = 4 columns, so
    // the list grows by 600 while the panel and the picture move the full 700.
    float listWidth = float(int(width) / columnWidth * columnWidth);
    // Squeezed to no width instead of deactivated, so the components on it stay active.
    infoPanels->object->SetLocalScale({expand ? 0.f : 1.f, 1, 1});
    rectTabCharacters->SetOffsetMax(rectTabCharacters->OffsetMax() +
                                    Vec2{listWidth - modifiedTabCharactersWidth, 0});
    MoveRight(*rectCharacterPanel, width - modifiedCharacterPanelWidth);
    MoveRight(*imageIllust->object->Parent()->rect, width - modifiedCharacterPanelWidth);
    modifiedTabCharactersWidth = listWidth;
    modifiedCharacterPanelWidth = width;
    imageExpand->object->SetLocalRotation(Quat::FromEuler({0, 0, expand ? 90.f : 270.f}));
    emptyExpandChecker->SetActive(!expand);
    shownWhileWide->SetActive(expand);
}

void CharacterPanel::OnClickSort() {
    // The popup may answer after this screen is gone, so it is held by Ref and tested.
    PopupSort::instance->ShowSort(sortType, [self = Ref(this)](int type) {
        if (self)
            self->OnChangeSort(type);
    });
}

void CharacterPanel::OnChangeSort(int _sortType) {
    sortType = _sortType;
    Preferences::SetInt("__sortType__", sortType);
    RefreshCharacters();
}

// --- what changes elsewhere

void CharacterPanel::OnChangeCharacter(CharacterInfo&) {
    RefreshCharacters();
    // Not left to the list's refresh, which may have to wait until the screen is open, while a
    // newcomer should count right away.
    RefreshNotice();
}

void CharacterPanel::OnChangeEquipment(EquipmentInfo& item) {
    // Newcomers without a button have no dot to report a change, so while the list is out of date
    // any item leads to a new check.
    if (_reserveCharacters)
        RefreshNotice();
    if (!currentAttr)
        return;
    const CharacterInfo& hero = *currentAttr->characterInfo;
    // An item concerns the hero if it bears its id or is tied to it by characterIdx.
    if (item.uniqueId != hero.uniqueId && item.characterIdx != hero.characterIdx)
        return;
    RefreshFragment();
    RefreshNotice();
}

void CharacterPanel::OnChangeTeamCharacters(const std::string& type) {
    // Changes to other teams don't touch the list.
    if (type == "chapter")
        RefreshCharacters();
}

void CharacterPanel::OnChangeConfirmedSpeechItemIdx(int) {
    // Guide progress matters only while the lock on raising stars is shown.
    if (!objectLockUpgradeStar->ActiveSelf())
        return;
    RefreshFragment();
    RefreshNotice();
}

void CharacterPanel::OnGuideNeeds(const SceneObject& target) {
    // A target on the info panels can't be seen while they are squeezed flat, so the list is made
    // narrow again.
    if (target.IsChildOf(*object))
        SetExpand(false);
}

void CharacterPanel::OnChangeSkillRandomLevel(Skill& skill) {
    // Skills of other heroes raise this event too; only the chosen one's is on the page.
    if (currentAttr && skill.ownerAttr.Get() == currentAttr.Get())
        skillPanel->SetCurrentAttr(currentAttr);
}

void CharacterPanel::OnStartStage(const ChapterCsvData&) {
    if (currentAttr)
        skillPanel->SetCurrentAttr(currentAttr);
}

// Research moves the level cap and the price of a level.
void CharacterPanel::OnChangeUpgrade(const std::string&, int) { RefreshCharaterInfo(); }
