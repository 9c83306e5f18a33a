/*
 * Turns a text such as "Goto_ShopFrame_Tab, 1" into a call, and holds the steps that the Goto_
 * functions share. GotoByCode splits the text, makes ints of its numbers, closes the open frames
 * and then runs the function by its name. Functions that lead to a frame bring it to the front
 * with OpenOrSetAsLastSibling; those for a tab then leave the tab to ActivateNextFrame, one frame
 * later. OnCreated has to come first, as it fills the list that CloseAllframes walks.
 */
#include "ui/navigation/GotoUtil.h"

#include <algorithm>
#include <charconv>
#include <ranges>

#include "core/async/VnBehaviourExtension.h"
#include "core/objects/ReflectionUtil.h"
#include "data/tables/ChapterCsvData.h"
#include "player/User.h"
#include "ui/battle/TeleportPanel.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(GotoUtil)

namespace {
// Takes the text and the pointer from one word, so a name in a code can't drift from its function.
// An overloaded function can't use it, since the bare pointer would be ambiguous; that is why
// Goto_TeleportPanel is cast by hand below.
#define OPERATION(name) {#name, &GotoUtil::name}
// The overload with a list of chapters is left out: a code yields ints and strings, never a
// vector.
const DeclaredMembers<GotoUtil> operations{
    {"Goto_TeleportPanel", static_cast<void (GotoUtil::*)()>(&GotoUtil::Goto_TeleportPanel)},
    {"Goto_TeleportPanel",
     static_cast<void (GotoUtil::*)(int, int)>(&GotoUtil::Goto_TeleportPanel)},
    OPERATION(CloseAllframes),
    OPERATION(Goto_ResearchFrame_Tab),
    OPERATION(Goto_ResearchFrame_Normal),
    OPERATION(Goto_ResearchFrame_Hunter),
    OPERATION(Goto_ResearchFrame_Dungeon),
    OPERATION(Goto_ResearchFrame_Monster),
    OPERATION(Goto_ResearchFrame_SetBonus),
    OPERATION(Goto_ResearchFrame_Ability),
    OPERATION(Goto_ResearchFrame_Special),
    OPERATION(Goto_DungeonFrame),
    OPERATION(Goto_ScoutFrame),
    OPERATION(Goto_HunterFrame),
    OPERATION(Goto_HunterFrame_Tab),
    OPERATION(Goto_HunterFrame_Equipment),
    OPERATION(Goto_HunterFrame_SetBonus),
    OPERATION(Goto_HunterFrame_Ability),
    OPERATION(Goto_HunterFrame_NanoMachine),
    OPERATION(Goto_HunterFrame_Drone),
    OPERATION(Goto_HunterFrame_Computer),
    OPERATION(Goto_HunterFrame_Amplifier),
    OPERATION(Goto_HunterFrame_Satellite),
    OPERATION(Goto_SummonFrame),
    OPERATION(Goto_ShopFrame_Tab),
    OPERATION(Goto_ShopFrame_HotNew),
    OPERATION(Goto_ShopFrame_Normal),
    OPERATION(Goto_ShopFrame_Dia),
    OPERATION(Goto_ShopFrame_Costume),
    OPERATION(Goto_ShopFrame_Mileage),
    OPERATION(Goto_ShopFrame_Random),
    OPERATION(Goto_MailFrame),
    OPERATION(Goto_RankingFrame_Tab),
    OPERATION(Goto_RankingFrame_Top50),
    OPERATION(Goto_RankingFrame_My),
    OPERATION(Goto_QuestFrame_Tab),
    OPERATION(Goto_QuestFrame_Main),
    OPERATION(Goto_QuestFrame_Daily),
    OPERATION(Goto_QuestFrame_Normal),
    OPERATION(Goto_QuestFrame_Attendance),
    OPERATION(Goto_EventFrame_Tab),
    OPERATION(Goto_EventFrame_BattlePass),
    OPERATION(Goto_EventFrame_MissionEvent),
    OPERATION(Goto_EventFrame_ChangeEvent),
    OPERATION(Goto_EventFrame_Attendance),
    OPERATION(Goto_EventFrame_Dice),
    OPERATION(Goto_EventFrame_Roulette),
    OPERATION(Goto_CostumeFrame),
    OPERATION(Goto_CostumeFrame_Tab),
    OPERATION(Goto_CostumeFrame_Head),
    OPERATION(Goto_CostumeFrame_Cloth),
    OPERATION(Goto_CostumeFrame_Hat),
    OPERATION(Goto_CostumeFrame_Weapon),
    OPERATION(Goto_CostumeFrame_Acc),
    OPERATION(Goto_CostumeFrame_Wing),
    OPERATION(Goto_CostumeFrame_Tail),
    OPERATION(Goto_CostumeFrame_Baloon),
    OPERATION(Goto_GuildFrame),
    OPERATION(Goto_GuildFrame_Tab),
    OPERATION(Goto_GuildFrame_Join),
    OPERATION(Goto_GuildFrame_Info),
    OPERATION(Goto_GuildFrame_Shop),
    OPERATION(Goto_GuildFrame_Ranking),
    OPERATION(Goto_GuildFrame_Battle),
    OPERATION(Goto_GuildFrame_GuildDefense),
    OPERATION(Goto_InventoryFrame),
    OPERATION(Goto_InventoryFrame_Box),
    OPERATION(Goto_InventoryFrame_Resource),
    OPERATION(Goto_ResourceFrame),
    OPERATION(Goto_PackageFrame),
    OPERATION(Goto_PackageFrame_Limit),
    OPERATION(Goto_PackageFrame_Skill),
    OPERATION(Goto_DungeonFrame_Arcade),
    OPERATION(Goto_DungeonFrame_VR),
    OPERATION(Goto_DungeonFrame_Dungeon),
    OPERATION(Goto_DungeonFrame_Defense),
    OPERATION(Goto_DungeonFrame_WorldBoss),
    OPERATION(Goto_Village),
    OPERATION(Goto_PreviousChapter)};
#undef OPERATION

// Cuts at commas and trims each piece: "Goto_TeleportPanel, 12, 3" gives "Goto_TeleportPanel",
// "12" and "3". Nothing between two commas is dropped, so "a,,b" gives two tokens, but a piece of
// blanks stays as an empty token, so "a, ,b" gives three.
std::vector<std::string> Tokens(std::string_view code) {
    constexpr std::string_view space = " \t\r\n\v\f";
    std::vector<std::string> tokens;
    while (!code.empty()) {
        std::string_view token = code.substr(0, code.find(','));
        // The comma goes along with the token. The last token has none after it, and min keeps the
        // cut within the text.
        code.remove_prefix(std::min(token.size() + 1, code.size()));
        if (token.empty())
            continue;
        // For a piece of blanks the search finds nothing and min cuts it down to empty; below,
        // npos + 1 wraps to 0, so the result is an empty string.
        token.remove_prefix(std::min(token.find_first_not_of(space), token.size()));
        tokens.emplace_back(token.substr(0, token.find_last_not_of(space) + 1));
    }
    return tokens;
}

// Gives an int when the whole token is one, else the token itself as a string. "12" and "+12"
// become 12; "12x", "3.5", an empty token and a number too large for int stay text.
std::any ArgumentOf(const std::string& token) {
    const char* end = token.data() + token.size();
    // from_chars takes a minus but no plus, so a plus is skipped by hand. "+-5" is left whole, or
    // it would pass as -5.
    bool plus = token.starts_with('+') && !token.starts_with("+-");
    int number = 0;
    auto [stop, error] = std::from_chars(token.data() + plus, end, number);
    if (error == std::errc() && stop == end)
        return number;
    return token;
}
}  // namespace

// A frame the scene lacks is left out of the list. The list is built once, so a frame assigned
// later would not be closed by CloseAllframes.
void GotoUtil::OnCreated() {
    Instance = this;
    for (const Ref<BaseFrame>& frame :
         {chapterFrame, researchFrame, dungeonFrame, hunterFrame, scoutFrame, summonFrame,
          shopFrame, mailFrame, rankingFrame, questFrame, eventFrame, productionFrame, settingFrame,
          packageFrame, guildFrame, inventoryFrame})
        if (frame)
            allFrames.push_back(frame);
}

// The frames close before the name is looked up, so even a code with an unknown name leaves them
// closed. A code without tokens returns earlier and changes nothing.
void GotoUtil::GotoByCode(const std::string& code) {
    std::vector<std::string> tokens = Tokens(code);
    if (tokens.empty())
        return;
    ReflectionUtil::Arguments arguments;
    std::transform(tokens.begin() + 1, tokens.end(), std::back_inserter(arguments), ArgumentOf);
    try {
        CloseAllframes();
        ReflectionUtil::__InvokeInstanceMethod(*this, tokens[0], arguments);
    } catch (const std::exception&) {
        // A code that leads nowhere is no fault of the game.
    }
}

void GotoUtil::CloseAllframes() {
    for (const Ref<BaseFrame>& frame : allFrames)
        if (frame && frame->object->ActiveSelf())
            frame->SetOff();
}

// The target may be one of the frames that GotoByCode has just told to close, hence the look at
// offing before anything else. A frame that is already open just sounds and moves to the front.
void GotoUtil::OpenOrSetAsLastSibling(BaseFrame* frame) {
    if (!frame)
        return;
    // One that has only just begun to close comes back instead of finishing.
    if (frame->offing)
        frame->PopupClose();
    if (frame->object->ActiveSelf())
        UiSound::Play(&AudioClips::popupUI);
    else
        frame->object->SetActive(true);
    frame->object->SetAsLastSibling();
    // The back key has an order of its own, which must follow the order on screen.
    if (BackButtonManager::instance)
        BackButtonManager::instance->MoveBackButtonStackToTopForFrameGroup(frame->object);
}

void GotoUtil::_GotoTabIndex(BaseFrame* frame, TabMenu* tab, int tabNum) {
    if (!frame || !tab)
        return;
    // Hidden tabs are not counted. With the second of four tabs hidden, tabNum 2 leads to the
    // third; 0 leads to the first and 9 to the last.
    std::vector<Ref<TabItem>> shown;
    std::ranges::copy_if(tab->tabItems, std::back_inserter(shown),
                         [](const Ref<TabItem>& item) { return item->object->ActiveSelf(); });
    CloseAllframes();
    OpenOrSetAsLastSibling(frame);
    // Without a shown tab the frame opens and no tab is activated. The test must stand before the
    // clamp, whose upper bound would otherwise be 0, below its lower bound of 1.
    if (!shown.empty())
        ActivateNextFrame(shown[size_t(std::clamp(tabNum, 1, int(shown.size())) - 1)]);
}

void GotoUtil::OpenTab(BaseFrame* frame, TabMenu* tab, size_t index) {
    if (!frame || !tab)
        return;
    OpenOrSetAsLastSibling(frame);
    // Counts from 0 over all tabs, hidden ones too. An index past the end throws, by which time
    // the frame is open.
    ActivateNextFrame(tab->tabItems.at(index));
}

// Without a guild the player gets the message and the guild frame is not opened.
void GotoUtil::OpenMembersTab(size_t index) {
    if (!User::instance->guildInfo)
        return AlertUI::Show("먼저 길드에 가입해야 합니다.");
    OpenTab(guildFrame, guildFrame_TabMenu, index);
}

// By then the frame has done what it does when it opens.
void GotoUtil::ActivateNextFrame(const Ref<TabItem>& item) {
    // The lambda keeps its own copy of the Ref: _GotoTabIndex passes an element of a local vector
    // that is gone by the next frame.
    DONextFrame(this, [item] {
        if (item)
            item->Activate(false);
    });
}

void GotoUtil::PlaySelectSound() { UiSound::Play(&AudioClips::costumeSelectSound); }

// The user's progress is one running number; the table row behind it gives the pair that the
// teleport panel works with.
std::pair<int, int> GotoUtil::GetCurrentChapterAndNum() {
    const ChapterCsvData& stage = *ChapterCsvData::chapterNumDict.at(User::CurrentChapterNum());
    return {stage.chapter, stage.num};
}

void GotoUtil::Goto_TeleportPanel() { Goto_TeleportPanel({GetCurrentChapterAndNum()}); }

void GotoUtil::Goto_TeleportPanel(int chapter, int num) {
    Goto_TeleportPanel({std::pair(chapter, num)});
}

// The two shorter forms end here with a list of one pair. The frame opens before the panel is
// filled, and without a chapterFrame the panel is not touched.
void GotoUtil::Goto_TeleportPanel(const std::vector<std::pair<int, int>>& chapterList) {
    OpenOrSetAsLastSibling(chapterFrame);
    if (chapterFrame)
        TeleportPanel::Instance()->GotoUI(chapterList);
}
