/*
 * Shows whether a kind of battle can be entered now, and opens its rules in a popup. BattleMode
 * supplies the prize and the ticket count, while the ToggleFrameButton on the same object supplies
 * the chapter that unlocks it. The base class decides when RefreshInfo runs; this class only works
 * out the answer. Opening or closing the mode's frame also shifts the grid in which the entries
 * lie.
 */
#include "ui/battle/BattleInfoItem.h"

#include "engine/ui/GridLayoutGroup.h"
#include "ui/battle/BattleMode.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/StageLock.h"
#include "ui/framework/ToggleFrameButton.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(BattleInfoItem)

namespace {
// One rules popup: its heading, its size and its body. The size is set by hand to suit the length
// of the text, so a longer text may need a larger one.
struct RulesText {
    const char* title;
    Vec2 size;
    const char* text;
};

// In the order of BattleType.
constexpr RulesText rulesTexts[] = {
    {"지하 상가 정보",
     {690, 500},
     "- 몬스터를 10마리 이상 처치해야만 보상을 받을 수 있습니다.\n"
     "- 처치 실패 시 혹은 도중에 접속이 끊기면 아무런 보상을 받을 수 없고, 열쇠도 소모되지 "
     "않습니다.\n"
     "- 제한 시간동안 획득한 누적 보상중 최고 획득량이\n"
     "[보상 최고 획득량]이 됩니다. (단계 무관 통합 기록)\n"
     "- 소탕 시 [보상 최고 획득량]을 획득할 수 있습니다.\n\n"
     "- Event 드랍2배시에는 컴퓨터 부품 보상이 증가합니다.\n"
     "- 증가한 보상은 소탕을 위한 [보상 최고 획득량] 기록에 적용됩니다.\n"
     "- 소탕 보상이 2배로 증가하지는 않습니다."},
    {"가상 공간 정보",
     {690, 500},
     "- 몬스터를 10마리 이상 처치해야만 보상을 받을 수 있습니다.\n"
     "- 처치 실패 시 혹은 도중에 접속이 끊기면 아무런 보상을 받을 수 없고, 열쇠도 소모되지 "
     "않습니다.\n"
     "- 제한 시간동안 획득한 누적 보상중 최고 획득량이\n"
     "[보상 최고 획득량]이 됩니다. (단계 무관 통합 기록)\n"
     "- 소탕 시 [보상 최고 획득량]을 획득할 수 있습니다.\n\n"
     "- Event 드랍2배시에는 해탈석 보상이 증가합니다.\n"
     "- 증가한 보상은 소탕을 위한 [보상 최고 획득량] 기록에 적용됩니다.\n"
     "- 소탕 보상이 2배로 증가하지는 않습니다."},
    {"지하 무덤 정보",
     {660, 470},
     "- 몬스터를 10마리 이상 처치해야만 보상을 받을 수 있습니다.\n"
     "- 처치 실패 시 혹은 도중에 접속이 끊기면 아무런 보상을 받을 수 없고, 열쇠도 소모되지 "
     "않습니다.\n"
     "- 제한 시간동안 획득한 누적 보상중 최고 획득량이\n"
     "[보상 최고 획득량]이 됩니다. (단계 무관 통합 기록)\n"
     "- 소탕 시 [보상 최고 획득량]을 획득할 수 있습니다.\n"
     "- 같은 시간에 입장시 다른 유저와 같이 플레이할 수 있습니다."},
    {"도시 침공 정보",
     {660, 660},
     "- 최소 3웨이브 이상 방어해야만 보상을 받을 수 있습니다.\n"
     "- 방어 실패 시 혹은 도중에 접속이 끊기면 아무런 보상을 받을 수 없고, 열쇠도 소모되지 "
     "않습니다.\n"
     "- 최대 5웨이브까지 진행되며, 가장 획득량이 높은 기록이\n"
     "[보상 최고 획득량]이 됩니다. (단계 무관 통합 기록)\n"
     "- 소탕 시 [보상 최고 획득량]을 획득할 수 있습니다.\n"
     "- 기록 도전 : 클리어 시간에 따라 랭킹에 기록됩니다.\n"
     "- 일반 모드 : 같은 시간에 입장시 다른 유저와 같이 플레이할 수 있습니다. 랭킹에 기록되지는 "
     "않습니다.\n"
     "- 랭커 도움 : 랭커의 고스트와 같이 플레이할 수 있습니다. 랭킹에 기록 되지는 않습니다.\n"
     "- 랭킹 기록은 클리어한 최고 도시 침공 단계 부터 아래로 5단계까지만 가능합니다.\n"
     "- 매주 [클리어 시간]의 순위에 따라 목요일 0:30에 우편함으로 보상을 지급합니다.\n"
     "- 목요일 0:20~0:30에는 입장할 수 없습니다."},
    {"월드 보스 정보",
     {660, 530},
     "- 보스는 죽지 않으며, 정해진 시간동안 혹은 플레이어가 죽기 전까지 최대한 많은 피해를 입혀야 "
     "합니다.\n"
     "- 입힌 피해에 따라 보상이 지급되고, 열쇠가 소모됩니다.\n"
     "- 1회 입장 시에 획득한 최고 획득량이 [보상 최고 획득량]이 됩니다.\n"
     "- 소탕 시 [보상 최고 획득량]을 획득할 수 있습니다.\n"
     "- 매일 [오늘 누적 피해량] 순위에 따라 오후 11시에 우편함으로 추가 보상을 지급합니다.\n"
     "- 오후10시50분~오후11시에는 입장할 수 없습니다.\n"
     "- 같은 시간에 입장시 다른 유저와 같이 플레이할 수 있습니다."}};
}  // namespace

void BattleInfoItem::OnCreated() {
    // The base wires the ticket, the events and the badge, and has to run for RefreshInfo to be
    // called on changes.
    BattleEntryItem::OnCreated();
    if (const BattleMode* mode = BattleMode::Find(type))
        itemReward->SetReward(VEKReward(mode->prize, 0), "");
    buttonDetail->eventClick.Add(this, &BattleInfoItem::OnClickDetail);
    parentGridLayoutGroup = object->GetComponentInParent<GridLayoutGroup>();
    // RefreshInfo reads needChapterNum from this button without a null test, so it has to be found
    // before the first refresh.
    toggleFrameButton = GetComponent<ToggleFrameButton>();
    toggleFrameButton->eventOnClickToggle.Add(this, &BattleInfoItem::OnClickToggle);
}

void BattleInfoItem::RefreshInfo() {
    // Both a ticket and an unlocked chapter are needed: 2 tickets with a locked chapter still show
    // red. A type without a BattleMode has 0 tickets and so always shows as closed.
    bool open =
        BattleMode::TicketsOf(type) > 0 && !StageLock::IsLocked(toggleFrameButton->needChapterNum);
    textEnable->text = LC(open ? "입장 가능" : "입장 불가");
    textEnable->color = open ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
}

// The entries make room for the frame that has opened.
void BattleInfoItem::OnClickToggle(ToggleFrameButton& button) {
    // The large negative value pulls the entries aside while a frame is open, and 6 puts them
    // back. The padding is set outright and not added to, so repeated toggles don't pile up.
    parentGridLayoutGroup->padding = {button.IsToggleOn() ? -900.f : 6.f, 17, 4, 0};
}

void BattleInfoItem::OnClickDetail() {
    // There are five texts, so a type numbered 5 or higher opens nothing. A new BattleType placed
    // among the first five needs its text at the same position, or the entries after it would show
    // the wrong rules.
    if (size_t(type) >= std::size(rulesTexts))
        return;
    const RulesText& rules = rulesTexts[size_t(type)];
    PopupSimpleConfirm::instance->SetTitleAndDesc(LC(rules.title), LC(rules.text), false, {},
                                                  rules.size, TextAlign::left);
}
