#pragma once

#include "core/io/Json.h"
#include "data/enums/BattleType.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/TabMenu.h"

class GuildBattleMemberItem;
class PopupBattleStart;
class PopupBattleSweep;

// The page before the world boss or the guild's boss: the player's records, ranking, sweep and
// start. The guild's also shows the room in which its members wait. The frame's "ButtonClose" and
// "TabButtons" are its siblings.
class BattleBossPanel : public Component {
    COMPONENT(BattleBossPanel, Component, type, buttonRanking, buttonComplete, buttonStart,
              popupBattleSweep, popupBattleStart, popupRanking, textMyRank, textLimitTime,
              textTodayDamage, textBestDamage, textBestReward, textTicket, needChapterNum,
              chapterLockPanel, guildBattleMemberItems, textCountDown, maskGuide, textCleared)
    REQUIRED(buttonRanking, buttonStart, textMyRank, textLimitTime, textTodayDamage, textBestDamage,
             textBestReward)
    ENUM_MEMBER(Type, Boss, Guild)

    Type type = Type::Boss;
    Ref<Button> buttonRanking, buttonComplete, buttonStart;  // the second one sweeps
    Ref<PopupBattleSweep> popupBattleSweep;
    Ref<PopupBattleStart> popupBattleStart;
    Ref<BaseFrame> popupRanking;
    Ref<Label> textCleared;  // the highest level won
    Ref<Label> textMyRank, textLimitTime, textTodayDamage, textBestDamage, textBestReward,
        textTicket;
    int needChapterNum = 0;
    Ref<ChapterLockPanel> chapterLockPanel;

    // --- the guild's room
    std::vector<Ref<GuildBattleMemberItem>> guildBattleMemberItems;
    Ref<Label> textCountDown;
    Ref<SceneObject> maskGuide;  // covers the panel while the player sits in the room
    bool joinedRoom = false;
    int joinedGuildIdx = 0;
    static inline bool roomStarted = false;
    static inline std::string guildBattleRoomKey;  // of the last start

    BattleType GetBattlePanelType() const {
        return IsGuild() ? BattleType::guild : BattleType::boss;
    }
    void OnClickStart();
    void OnClickComplete();
    bool CheckTicket() const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool IsGuild() const { return type == Type::Guild; }
    double PeriodDamage() const;
    void RefreshInfo();
    void RequestRank();
    void SetChapterLock();
    void OnUpdateUserInfoInt(const std::string& key, int value);
    void OnUpdateUserInfoDouble(const std::string& key, double value);
    void OnCompleteSweep(BattleType swept);
    void SetButtonInteractables(bool value);

    // --- in BattleBossRoom.cpp
    void ListenToRoom(bool listens);
    void OnConnected();
    void OnDisconnected();
    void OnGuildBattleRoomInfo(const Json& room);
    void OnGuildBattleRoomCountDown(int countDown);
    void OnGuildBattleRoomStart(int firstUserIdx, const std::string& battleRoomKey);
    void StartBattle();
    void LeaveRoom();
    void LeaveSeat();
    void ShowSeats(const Json::List& members);
    void ShowMask(bool value);
    static void Emit(const char* message, int guildIdx);

    Ref<Button> buttonClose;
    std::vector<Ref<Button>> tabButtons;
};
