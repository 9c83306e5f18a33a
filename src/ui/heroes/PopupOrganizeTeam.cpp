/*
 * Lets the player put heroes into the places of a team, for a battle or for an adventure. Opening
 * sets the mode first, then `Prepare` adapts the frame, the places are emptied or filled, and
 * `SetSelectCharacters` draws everything. The places themselves hold the choice: each click
 * changes one of them and draws all again, which also copies their ids into `teamCharacterIds` for
 * the power and the reward. Confirming hands those ids to the listeners, while an adventure is
 * stored with the user.
 */
#include "ui/heroes/PopupOrganizeTeam.h"

#include <algorithm>
#include <cmath>

#include "battle/units/CharacterIconSystem.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/NumberHelper.h"
#include "engine/res/Preferences.h"
#include "player/AttributeContainer.h"
#include "ui/battle/BattleMode.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSort.h"
#include "ui/framework/UiSound.h"
#include "ui/heroes/CharacterButton.h"
#include "ui/heroes/CharacterPanel.h"

REGISTER_COMPONENT(PopupOrganizeTeam)

namespace {
std::string Amount(double value) { return NumberHelper::GetNumString(value, 0); }

// A hero falls onto its plinth.
void Drop(SceneObject& place) {
    RectTransform* rect = place.rect;
    // A drop still under way is brought to its end before `home` is read; otherwise a quick second
    // click would take a point in mid-air for the plinth.
    Tweens::Kill(rect, true);
    Vec2 home = rect->AnchoredPosition();
    // The offset is 40 at t = 0, 20 at t = .5 and 0 at t = 1. OutBack runs past 1 for a moment, so
    // the hero dips a little below its place before it settles.
    Tween::Make(
        .2f, ClockKind::real, [] {},
        [rect, home](float t) { rect->SetAnchoredPosition(home + Vec2{0, 40 * (1 - t)}); })
        .SetEase(Ease::OutBack)
        .SetTarget(rect)
        .Link(&place, TweenLink::completeOnDisable);
}
}  // namespace

void PopupOrganizeTeam::OnCreated() {
    instance = this;
    Init();
}

void PopupOrganizeTeam::Init() {
    // Both `OnCreated` and `Prepare` come here, whichever is first; the flag keeps the clicks from
    // being bound twice.
    if (std::exchange(bInit, true))
        return;
    sortType = Preferences::GetInt("__tsortType__", 0);
    sortOrder = Preferences::GetInt("__tsortOrder__", 1);
    buttonSort->eventClick.Add(this, &PopupOrganizeTeam::OnClickSort);
    buttonAdventure->eventClick.Add(this, &PopupOrganizeTeam::OnClickAdventure);
    teamCharacters = ListEntries::Of<CharacterButton>(*teamCharacterParent);
    for (CharacterButton* place : teamCharacters)
        place->eventClick.Add(this, &PopupOrganizeTeam::OnClickTeamCharacterButton);
    for (CharacterButton* button : ListEntries::Of<CharacterButton>(*selectCharacterParent))
        button->eventClick.Add(this, &PopupOrganizeTeam::OnClickSelectCharacterButton);
    // One id for each place, as `ReadTeam` writes by index without resizing.
    teamCharacterIds.resize(teamCharacters.size());
}

// --- opening

void PopupOrganizeTeam::Prepare(bool adventure) {
    Init();
    const User& user = *User::instance;
    adventureDict.clear();
    // Taken afresh at each opening; the captions read this copy until the popup is opened again.
    for (const AttributeContainer* hero : user.attrList)
        adventureDict[hero->UniqueId()] = user.userInfo->GetAttrChapterTeam(*hero, adventure);
    buttonConfirm->object->SetActive(!adventure);
    buttonAdventure->object->SetActive(adventure);
    textTitle->text = LC(adventure ? "탐험" : "팀 편성");
    textAdventureReward->object->SetActive(adventure);
    // Reads `adventureChapterData`, so whoever opens the popup has to set or clear it before
    // calling `Prepare`.
    textAdventureMaxReward->object->SetActive(adventureChapterData != nullptr);
}

void PopupOrganizeTeam::SetType(const std::string& _type, int _battleNum) {
    type = _type;
    battleNum = _battleNum;
    // Both must be cleared, as `IsAdventure` looks at either: one left from an earlier opening
    // would turn this battle into an adventure.
    adventureChapterData = nullptr;
    adventureNum = 0;
    Prepare(false);
    textTeamType->text =
        Format("{0} - {1}", LC("편성된 팀"),
               type == "chapter" ? LC("챕터") : ChapterCsvData::dict.at(type)->name);
    for (CharacterButton* place : teamCharacters)
        place->SetAttributeContainer(nullptr);
    // A battle's places start empty. The stored team is only remembered here, and must be known
    // before the drawing below so that its pale faces appear.
    formerTeam = User::instance->userInfo->GetTeamCharacters(type);
    SetSelectCharacters();
    SetOn();
}

void PopupOrganizeTeam::SetBattleNum(int num) {
    battleNum = num;
    // The chosen heroes stay in their places; only the powers and the stage's title are written
    // anew.
    RefreshBattlePower();
}

void PopupOrganizeTeam::SetAdventure(int teamNum) {
    adventureChapterData = nullptr;
    OpenAdventure(teamNum, Format("{0} {1}", LC("탐험 팀"), teamNum));
}

void PopupOrganizeTeam::SetAdventureDep(const ChapterCsvData& csvData) {
    // Only the address is kept, so the row has to outlive its use here.
    adventureChapterData = &csvData;
    OpenAdventure(csvData.chapterNum, Format("{0} - {1}", LC("탐험 팀"), csvData.shortName));
}

// The team is stored under the number that its places are filled from.
void PopupOrganizeTeam::OpenAdventure(int teamNum, const std::string& teamName) {
    // An empty type is what makes `RefreshBattlePower` leave out the powers of a stage.
    type.clear();
    adventureNum = teamNum;
    // An adventure puts its stored members straight into the places, so there is nobody to offer
    // as a former one.
    formerTeam.clear();
    Prepare(true);
    textTeamType->text = teamName;
    const User& user = *User::instance;
    const UserInfo::Team* team = user.userInfo->GetAdventure(teamNum);
    // Places beyond the stored team, or all of them when none is stored, are emptied, so nobody
    // remains from the last opening.
    for (size_t i = 0; i < teamCharacters.size(); ++i)
        teamCharacters[i]->SetAttributeContainer(
            team && i < team->size() ? user.GetAttrByUniqueId((*team)[i]) : nullptr);
    SetSelectCharacters();
    SetOn();
}

// --- what is shown

CharacterButton* PopupOrganizeTeam::CheckEquippedCharacter(const AttributeContainer* attr) const {
    for (CharacterButton* place : teamCharacters)
        if (place->attributeContainer.Get() == attr)
            return place;
    return nullptr;
}

AttributeContainer* PopupOrganizeTeam::FormerMember(const CharacterButton& place) const {
    // The index of the place is also the index into the former team: the third place can only get
    // back the third id.
    size_t i = size_t(std::ranges::find(teamCharacters, &place, &Ref<CharacterButton>::Get) -
                      teamCharacters.begin());
    AttributeContainer* hero = !place.attributeContainer && i < formerTeam.size()
                                   ? User::instance->GetAttrByUniqueId(formerTeam[i])
                                   : nullptr;
    // Somebody who now stands in another place isn't offered here, or one hero could fill two
    // places.
    return hero && !IsTeamButtonCharacter(*hero) ? hero : nullptr;
}

bool PopupOrganizeTeam::IsTeamButtonCharacter(const AttributeContainer& attr) const {
    return CheckEquippedCharacter(&attr) != nullptr;
}

bool PopupOrganizeTeam::IsTeamCharacter(const std::string& teamType,
                                        const AttributeContainer& attr) {
    const UserInfo::Team& team = User::instance->userInfo->GetTeamCharacters(teamType);
    return std::ranges::find(team, attr.UniqueId()) != team.end();
}

// Draws the whole popup from the places, and has to follow every change to them. `ReadTeam` comes
// before the power and the reward, since both are reckoned from the ids it writes.
void PopupOrganizeTeam::SetSelectCharacters() {
    attrsForSort = User::instance->GetAttrsForPowerSort();
    CharacterPanel::SortCharacter(attrsForSort, sortType, sortOrder, textSort);
    for (size_t i = 0; i < attrsForSort.size(); ++i) {
        auto& button = ListEntries::At<CharacterButton>(
            *selectCharacterParent, int(i), [this](CharacterButton& added) {
                // Only for buttons made just now; those that existed at `Init` already listen, and
                // a second binding would undo each choice at once.
                added.eventClick.Add(this, &PopupOrganizeTeam::OnClickSelectCharacterButton);
            });
        AttributeContainer& hero = *attrsForSort[i];
        button.SetAttributeContainer(&hero);
        button.imageSelected->SetActive(IsTeamButtonCharacter(hero));
        button.textCoverInfo->text = CaptionOf(hero);
        // The caption's parent is hidden along with an empty text, so no bare cover stays on the
        // face.
        button.textCoverInfo->object->Parent()->SetActive(!button.textCoverInfo->text.empty());
    }
    // On a place the mark is the outline of somebody missing, with the pale face of today's member.
    bool anyFormer = false;
    for (CharacterButton* place : teamCharacters) {
        place->imageSelected->SetActive(!place->attributeContainer);
        const AttributeContainer* former = FormerMember(*place);
        Image& face = *place->imageSelected->Find("Former")->GetComponent<Image>();
        face.object->SetActive(former != nullptr);
        anyFormer = anyFormer || former;
        if (former)
            face.sprite = CharacterIconSystem::GetChracterIcon(former->UniqueId());
    }
    textHint->text = LC(anyFormer ? "흐리게 보이는 영웅을 누르면 팀에 남습니다."
                                  : "함께 싸울 영웅을 다섯 명까지 눌러서 고르세요.");
    ReadTeam();
    RefreshBattlePower();
    if (IsAdventure())
        ShowAdventureReward();
}

// Blue: stays in this adventure. Red: leaves the one it is in. Green: is in another and stays
// there.
std::string PopupOrganizeTeam::CaptionOf(const AttributeContainer& hero) const {
    auto busy = adventureDict.find(hero.UniqueId());
    // Nothing is said of an idle hero, nor in a battle other than the chapter's.
    if (busy == adventureDict.end() || busy->second.empty() ||
        (!IsAdventure() && type != "chapter"))
        return "";
    const std::string& tag = busy->second;
    if (tag == "chapter")
        return LC("챕터");
    // With adventure 3 open, a hero tagged "3" is blue in a place and red out of it; one tagged
    // "5" is red in a place and green out of it. For the chapter's team `ofThisTeam` is false,
    // which leaves red for the placed and green for the others.
    bool placed = IsTeamButtonCharacter(hero);
    bool ofThisTeam = IsAdventure() && tag == std::to_string(adventureNum);
    const char* color = placed && ofThisTeam   ? "#3fc6f7"
                        : placed || ofThisTeam ? "#ff2a2a"
                                               : "#ABF32A";
    return Format("<color={0}>{1} {2}</color>", color, LC("탐험"), tag);
}

void PopupOrganizeTeam::RefreshBattlePower() {
    double mine = User::instance->GetTempTeamPower(teamCharacterIds);
    textMyPower->text = Format(LC("<color=#3fc6f7>선택된 팀 전투력 :</color> {0}"), Amount(mine));
    textNeedPower->object->SetActive(!type.empty());
    textRecommendPower->object->SetActive(!type.empty());
    if (type.empty()) {
        textChapterTitle->text = Format(LC("{0} {1}"), LC("탐험 팀"), adventureNum);
        return;
    }
    // For the chapter `battleNum` finds the row itself; for other types the type finds it, and the
    // number only goes into the title and the limits.
    const ChapterCsvData& row = type == "chapter" ? *ChapterCsvData::chapterNumDict.at(battleNum)
                                                  : *ChapterCsvData::dict.at(type);
    textChapterTitle->text =
        row.IsChapterField() ? row.shortName : Format("{0} {1}", row.name, battleNum);
    PowerLimits::Of(row, battleNum).Show(*textNeedPower, *textRecommendPower, mine);
}

void PopupOrganizeTeam::ShowAdventureReward() {
    auto [gold, ingots] =
        User::instance->GetAdventureRewardPair(teamCharacterIds, GameConst::AdventureRewardTime);
    textAdventureReward->text = Format(
        "<color=#3fc6f7>{0} :</color><color=#acff2a> {1} {2}, {3} {4}</color>",
        LC("예상 탐험 보상"), LC("돈"), Amount(double(gold)), LC("강화석"), Amount(double(ingots)));
}

// --- what the player does

void PopupOrganizeTeam::OnClickSelectCharacterButton(CharacterButton& characterButton) {
    AttributeContainer& hero = *characterButton.attributeContainer;
    // Comes before the chapter's test, so a hero already placed can be taken out of an adventure
    // even when the chapter's team has them too.
    if (CharacterButton* place = CheckEquippedCharacter(&hero)) {
        place->SetAttributeContainer(nullptr);
    } else if (IsAdventure() && IsTeamCharacter("chapter", hero)) {
        // Returns before the drawing and the sound, as no place has changed.
        return AlertUI::Show("챕터에 출전중인 Brannic는 선택할 수 없습니다.");
    } else if (CharacterButton* empty = CheckEquippedCharacter(nullptr)) {
        // With no place empty neither branch applies, and the hero is simply not added.
        empty->SetAttributeContainer(&hero);
        Drop(*empty->object);
    }
    SetSelectCharacters();
    UiSound::Play(&AudioClips::tabButtonSound);
}

void PopupOrganizeTeam::OnClickTeamCharacterButton(CharacterButton& characterButton) {
    // An occupied place has no former member, so the same assignment below empties it; an empty
    // one gets its former member back. If there is neither, the click does nothing.
    AttributeContainer* former = FormerMember(characterButton);
    if (!characterButton.attributeContainer && !former)
        return;
    characterButton.SetAttributeContainer(former);
    if (former)
        Drop(*characterButton.object);
    SetSelectCharacters();
    UiSound::Play(&AudioClips::tabButtonSound);
}

bool PopupOrganizeTeam::ReadTeam() {
    bool any = false;
    for (size_t i = 0; i < teamCharacters.size(); ++i) {
        const AttributeContainer* hero = teamCharacters[i]->attributeContainer;
        // An empty place keeps its index with an empty id, so the ids stay in line with the
        // places.
        teamCharacterIds[i] = hero ? hero->UniqueId() : "";
        any = any || hero;
    }
    return any;
}

void PopupOrganizeTeam::OnClickConfirm() {
    // A battle needs at least one hero: the popup stays open after the message and the listeners
    // hear nothing.
    if (!ReadTeam())
        return AlertUI::Show("최소 1명의 Brannic를 선택해야 합니다.");
    eventChangeTeam(teamCharacterIds);
    SetOff();
}

void PopupOrganizeTeam::OnClickAdventure() {
    // Unlike a battle, an adventure may be left without anybody; then an empty team is stored
    // instead of a row of empty ids. `ReadTeam` runs before the ids are taken, as the condition is
    // evaluated first.
    User::instance->SetAdventure(adventureNum, ReadTeam() ? teamCharacterIds : UserInfo::Team());
    SetOff();
}

void PopupOrganizeTeam::OnClickSort() {
    if (!PopupSort::instance)
        return;
    // The choice comes later, when this popup may be gone; the `Ref` is tested for that, where a
    // bare `this` would dangle.
    PopupSort::instance->ShowSort(sortType, [self = Ref(this)](int chosen) {
        if (self)
            self->OnChangeSort(chosen);
    });
}

void PopupOrganizeTeam::OnChangeSort(int _sortType) {
    sortType = _sortType;
    // Stored at once under the key that `Init` reads, so the choice lasts beyond this popup.
    Preferences::SetInt("__tsortType__", sortType);
    SetSelectCharacters();
}
