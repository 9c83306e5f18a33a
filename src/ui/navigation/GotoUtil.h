/*
 * Declares the one object through which buttons and text codes reach the main screens. Its
 * operations come in three kinds: some open a frame as it is, some open a fixed tab by its place
 * in the menu, and the _Tab ones take a number that counts the shown tabs. The frames and tab
 * menus are set in the scene, and OnCreated gathers the frames so that they can be closed
 * together. A new operation also needs an entry in the table of the .cpp to be run from a code,
 * and a new frame a place in the list in OnCreated.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "ui/framework/BaseFrame.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/ToggleFrameButton.h"

// Knows the main full screens and takes the player to one, or to one of its tabs. An operation
// whose frame or tab menu the scene lacks opens nothing.
class GotoUtil : public Component {
    COMPONENT(GotoUtil, Component, chapterFrame, researchFrame, dungeonFrame, hunterFrame,
              scoutFrame, summonFrame, shopFrame, mailFrame, rankingFrame, questFrame, eventFrame,
              productionFrame, settingFrame, packageFrame, guildFrame, inventoryFrame,
              researchFrame_TabMenu, hunterFrame_TabMenu, shopFrame_TabMenu, rankingFrame_TabMenu,
              questFrame_TabMenu, eventFrame_TabMenu, productionFrame_TabMenu, packageFrame_TabMenu,
              guildFrame_TabMenu, inventoryFrame_TabMenu, equipmentFrame_EquipmentTabMenu,
              battleFrame_ToggleFrameButtons, Test_Code)

    static inline Ref<GotoUtil> Instance;

    // Each may be empty, since a scene need not have them all; the operations test for that before
    // they use one. settingFrame has no operation here but is closed along with the others.
    Ref<BaseFrame> chapterFrame, researchFrame, dungeonFrame, hunterFrame, scoutFrame, summonFrame,
        shopFrame, mailFrame, rankingFrame, questFrame, eventFrame, productionFrame, settingFrame,
        packageFrame, guildFrame, inventoryFrame;
    // A tab operation needs both the frame and its menu; if either is empty it does nothing, and
    // does not open the frame without its tab.
    Ref<TabMenu> researchFrame_TabMenu, hunterFrame_TabMenu, shopFrame_TabMenu,
        rankingFrame_TabMenu, questFrame_TabMenu, eventFrame_TabMenu, productionFrame_TabMenu,
        packageFrame_TabMenu, guildFrame_TabMenu, inventoryFrame_TabMenu,
        equipmentFrame_EquipmentTabMenu;
    std::vector<Ref<ToggleFrameButton>> battleFrame_ToggleFrameButtons;
    // Built by OnCreated from the frames above, which is why it is not among the scene's fields in
    // COMPONENT.
    std::vector<Ref<BaseFrame>> allFrames;
    std::string Test_Code;

    // "Goto_TeleportPanel, 12, 3": closes all frames and runs the operation of that name. Codes
    // come from outside the game too, so they reach only the Goto_ family and CloseAllframes.
    void GotoByCode(const std::string& code);
    // Reaches just the frames in allFrames. Popups are not its business; Door closes those itself
    // before it runs a code.
    void CloseAllframes();
    // Static, so that Door can open a frame of its own with it, even where there is no Instance.
    // An empty frame is ignored.
    static void OpenOrSetAsLastSibling(BaseFrame* frame);
    // Counts the tabs that are shown, from 1; closes the other frames.
    void _GotoTabIndex(BaseFrame* frame, TabMenu* tab, int tabNum);
    // First the chapter, then the number within it, in the order in which Goto_TeleportPanel takes
    // them.
    static std::pair<int, int> GetCurrentChapterAndNum();

    // Leads to the stage the player is at now, by way of the form with a list.
    void Goto_TeleportPanel();
    // The form for a code with two numbers: "Goto_TeleportPanel, 12, 3" arrives as chapter 12, num
    // 3.
    void Goto_TeleportPanel(int chapter, int num);
    void Goto_TeleportPanel(const std::vector<std::pair<int, int>>& chapterList);

    // With the third tab hidden, tabNum 3 leads to the fourth, while Goto_ResearchFrame_Dungeon
    // below still means the third.
    void Goto_ResearchFrame_Tab(int tabNum) {
        _GotoTabIndex(researchFrame, researchFrame_TabMenu, tabNum);
    }
    // The numbers here and in the other fixed operations are places in tabItems, counted from 0.
    // Whoever moves a tab in a scene's menu must change them too, or the names lead to the wrong
    // tab.
    void Goto_ResearchFrame_Normal() { OpenTab(researchFrame, researchFrame_TabMenu, 0); }
    void Goto_ResearchFrame_Hunter() { OpenTab(researchFrame, researchFrame_TabMenu, 1); }
    void Goto_ResearchFrame_Dungeon() { OpenTab(researchFrame, researchFrame_TabMenu, 2); }
    void Goto_ResearchFrame_Monster() { OpenTab(researchFrame, researchFrame_TabMenu, 3); }
    void Goto_ResearchFrame_SetBonus() { OpenTab(researchFrame, researchFrame_TabMenu, 4); }
    void Goto_ResearchFrame_Ability() { OpenTab(researchFrame, researchFrame_TabMenu, 5); }
    void Goto_ResearchFrame_Special() { OpenTab(researchFrame, researchFrame_TabMenu, 6); }

    // Opens the frame without choosing a tab. Called directly it leaves the other frames open
    // below; through a code they have been closed already.
    void Goto_DungeonFrame() { OpenOrSetAsLastSibling(dungeonFrame); }
    void Goto_ScoutFrame() { OpenOrSetAsLastSibling(scoutFrame); }
    void Goto_HunterFrame() { OpenOrSetAsLastSibling(hunterFrame); }
    // This one closes the other frames itself, so it does the same whether it is called directly
    // or through a code.
    void Goto_HunterFrame_Tab(int tabNum) {
        _GotoTabIndex(hunterFrame, hunterFrame_TabMenu, tabNum);
    }
    void Goto_HunterFrame_Equipment() { OpenTab(hunterFrame, hunterFrame_TabMenu, 0); }
    void Goto_HunterFrame_SetBonus() { OpenTab(hunterFrame, hunterFrame_TabMenu, 1); }
    void Goto_HunterFrame_Ability() { OpenTab(hunterFrame, hunterFrame_TabMenu, 2); }
    void Goto_HunterFrame_NanoMachine() { OpenTab(hunterFrame, hunterFrame_TabMenu, 2); }
    void Goto_HunterFrame_Drone() { OpenTab(hunterFrame, hunterFrame_TabMenu, 3); }
    void Goto_HunterFrame_Computer() { OpenTab(hunterFrame, hunterFrame_TabMenu, 4); }
    void Goto_HunterFrame_Amplifier() { OpenTab(hunterFrame, hunterFrame_TabMenu, 5); }
    void Goto_HunterFrame_Satellite() { OpenTab(hunterFrame, hunterFrame_TabMenu, 6); }

    void Goto_SummonFrame() { OpenOrSetAsLastSibling(summonFrame); }
    // "Goto_ShopFrame_Tab, 1" leads to the same tab as Goto_ShopFrame_HotNew as long as that tab
    // is shown; if it is hidden, to the next one that is.
    void Goto_ShopFrame_Tab(int tabNum) { _GotoTabIndex(shopFrame, shopFrame_TabMenu, tabNum); }
    void Goto_ShopFrame_HotNew() { OpenTab(shopFrame, shopFrame_TabMenu, 0); }
    void Goto_ShopFrame_Normal() { OpenTab(shopFrame, shopFrame_TabMenu, 1); }
    void Goto_ShopFrame_Dia() { OpenTab(shopFrame, shopFrame_TabMenu, 2); }
    void Goto_ShopFrame_Costume() { OpenTab(shopFrame, shopFrame_TabMenu, 3); }
    void Goto_ShopFrame_Mileage() { OpenTab(shopFrame, shopFrame_TabMenu, 4); }
    void Goto_ShopFrame_Random() { OpenTab(shopFrame, shopFrame_TabMenu, 5); }

    void Goto_MailFrame() { OpenOrSetAsLastSibling(mailFrame); }
    // A number that is too high is no error: with two tabs shown, 5 leads to the second.
    void Goto_RankingFrame_Tab(int tabNum) {
        _GotoTabIndex(rankingFrame, rankingFrame_TabMenu, tabNum);
    }
    void Goto_RankingFrame_Top50() { OpenTab(rankingFrame, rankingFrame_TabMenu, 0); }
    void Goto_RankingFrame_My() { OpenTab(rankingFrame, rankingFrame_TabMenu, 1); }

    void Goto_QuestFrame_Tab(int tabNum) { _GotoTabIndex(questFrame, questFrame_TabMenu, tabNum); }
    void Goto_QuestFrame_Main() { OpenTab(questFrame, questFrame_TabMenu, 0); }
    void Goto_QuestFrame_Daily() { OpenTab(questFrame, questFrame_TabMenu, 0); }
    void Goto_QuestFrame_Normal() { OpenTab(questFrame, questFrame_TabMenu, 2); }
    void Goto_QuestFrame_Attendance() { OpenTab(questFrame, questFrame_TabMenu, 3); }

    void Goto_EventFrame_Tab(int tabNum) { _GotoTabIndex(eventFrame, eventFrame_TabMenu, tabNum); }
    void Goto_EventFrame_BattlePass() { OpenTab(eventFrame, eventFrame_TabMenu, 0); }
    void Goto_EventFrame_MissionEvent() { OpenTab(eventFrame, eventFrame_TabMenu, 1); }
    void Goto_EventFrame_ChangeEvent() { OpenTab(eventFrame, eventFrame_TabMenu, 2); }
    void Goto_EventFrame_Attendance() { OpenTab(eventFrame, eventFrame_TabMenu, 3); }
    void Goto_EventFrame_Dice() { OpenTab(eventFrame, eventFrame_TabMenu, 4); }
    void Goto_EventFrame_Roulette() { OpenTab(eventFrame, eventFrame_TabMenu, 5); }

    // The operations named for the costume work on productionFrame and its menu. The names are
    // what codes contain, so renaming them to match would break those codes.
    void Goto_CostumeFrame() { OpenOrSetAsLastSibling(productionFrame); }
    void Goto_CostumeFrame_Tab(int tabNum) {
        _GotoTabIndex(productionFrame, productionFrame_TabMenu, tabNum);
    }
    void Goto_CostumeFrame_Head() { OpenTab(productionFrame, productionFrame_TabMenu, 0); }
    void Goto_CostumeFrame_Cloth() { OpenTab(productionFrame, productionFrame_TabMenu, 1); }
    void Goto_CostumeFrame_Hat() { OpenTab(productionFrame, productionFrame_TabMenu, 2); }
    void Goto_CostumeFrame_Weapon() { OpenTab(productionFrame, productionFrame_TabMenu, 3); }
    void Goto_CostumeFrame_Acc() { OpenTab(productionFrame, productionFrame_TabMenu, 4); }
    void Goto_CostumeFrame_Wing() { OpenTab(productionFrame, productionFrame_TabMenu, 5); }
    void Goto_CostumeFrame_Tail() { OpenTab(productionFrame, productionFrame_TabMenu, 6); }
    void Goto_CostumeFrame_Baloon() { OpenTab(productionFrame, productionFrame_TabMenu, 7); }

    void Goto_GuildFrame() { OpenOrSetAsLastSibling(guildFrame); }
    void Goto_GuildFrame_Tab(int tabNum) { _GotoTabIndex(guildFrame, guildFrame_TabMenu, tabNum); }
    void Goto_GuildFrame_Join() { OpenTab(guildFrame, guildFrame_TabMenu, 0); }
    // This tab, Battle and GuildDefense are for members, so they go through OpenMembersTab, which
    // looks for a guild before it opens anything.
    void Goto_GuildFrame_Info() { OpenMembersTab(1); }
    void Goto_GuildFrame_Shop() { OpenTab(guildFrame, guildFrame_TabMenu, 2); }
    void Goto_GuildFrame_Ranking() { OpenTab(guildFrame, guildFrame_TabMenu, 3); }
    void Goto_GuildFrame_Battle() { OpenMembersTab(4); }
    void Goto_GuildFrame_GuildDefense() { OpenMembersTab(5); }

    void Goto_InventoryFrame() { OpenOrSetAsLastSibling(inventoryFrame); }
    void Goto_InventoryFrame_Box() { OpenTab(inventoryFrame, inventoryFrame_TabMenu, 0); }
    void Goto_InventoryFrame_Resource() { OpenTab(inventoryFrame, inventoryFrame_TabMenu, 1); }
    // A second name for the same tab, so that codes with either name work.
    void Goto_ResourceFrame() { Goto_InventoryFrame_Resource(); }

    void Goto_PackageFrame() { OpenOrSetAsLastSibling(packageFrame); }
    void Goto_PackageFrame_Limit() { OpenTab(packageFrame, packageFrame_TabMenu, 0); }
    void Goto_PackageFrame_Skill() { OpenTab(packageFrame, packageFrame_TabMenu, 1); }

    // These lead nowhere and only sound.
    void Goto_DungeonFrame_Arcade(int missionNum) { PlaySelectSound(); }
    // Through a code the open frames still close before the sound, since GotoByCode does that for
    // every name.
    void Goto_DungeonFrame_VR(int missionNum) { PlaySelectSound(); }
    void Goto_DungeonFrame_Dungeon(int missionNum) { PlaySelectSound(); }
    void Goto_DungeonFrame_Defense(int missionNum) { PlaySelectSound(); }
    void Goto_DungeonFrame_WorldBoss() { PlaySelectSound(); }
    // These do nothing.
    void Goto_Village() {}
    // Listed all the same, so a code with this name finds a function; its whole effect is that the
    // frames close.
    void Goto_PreviousChapter() {}

    // Sets Instance. Until then Door finds it empty and does not run its code.
    void OnCreated() override;

    // --- no caller in the game yet
    void Test_GotoByCode() { GotoByCode(Test_Code); }

private:
    // index counts from 0 over all tabs, unlike tabNum in _GotoTabIndex, and the other frames are
    // not closed.
    void OpenTab(BaseFrame* frame, TabMenu* tab, size_t index);
    void OpenMembersTab(size_t index);
    // Puts the activation off to the next frame; an empty item is let pass.
    void ActivateNextFrame(const Ref<TabItem>& item);
    static void PlaySelectSound();
};
