// What players do while the server still thinks.

#include <gmock/gmock.h>

#include "app/BattleStart.h"
#include "app/net/NetworkGround.h"
#include "engine/app/Options.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"
#include "net/LocalServer.h"
#include "net/NetworkView.h"
#include "ui/battle/PopupBattleSweep.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/TabMenu.h"
#include "ui/guild/PopupGuildManageMember.h"
#include "ui/heroes/research/ResearchDungeonItem.h"
#include "ui/items/EquipmentGrid.h"
#include "ui/items/PopupUpgradeEquipment.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/shop/ShopItem.h"
#include "ui/social/chat/ChatFrame.h"
#include "ui/social/profile/ChangeNicknameFrame.h"
#include "ui/summon/SummonPanel.h"

namespace {
// Checks what happens when the player goes on tapping while a request is out. A test scripts a
// reply that the server holds back, acts in the game, changes something in the meantime, then
// releases the reply and looks at whom it reached. This needs the lock step switched off, as
// frames must run on while the server is silent. The outcome should belong to what was tapped,
// without disturbing what is open now. One test runs against a real local server instead and kills
// it.
constexpr const char* buy = "Popups/PopupShopConfirm/Board/ButtonConfirm";

class LateAnswers : public NetworkGround {
protected:
    // The base constructor switches the lock step on, so it can be switched off only in the body.
    LateAnswers() : NetworkGround("shopper") { ServerLink::lockStep = false; }

    // Replies are scripted by path, so the call has to come before the tap that sends the request.
    void HoldBack(const char* path, const char* reply = R"({"success": true})") {
        server.Script(path, {.reply = Json::Parse(reply), .late = true});
    }
    // Waits until no request is out, including those that the released reply sets off, and then
    // gives the screen a moment to follow.
    void Answer() {
        server.Release();
        EXPECT_TRUE(RunUntil([] { return Network().WaitingRequests() == 0; }));
        Run(.1);
    }
    // How often that was asked since the last call.
    long Asked(std::string_view path) {
        // Take empties the server's whole list, so requests to other paths are forgotten too and
        // cannot be counted afterwards.
        return std::ranges::count(server.Take(), path, &ScriptedServer::Request::path);
    }
    void OpenPicker(const char* product) {
        Get<ShopItem>(std::string("FrameGroup/ShopFrame/Content/Normal/List/View/Content/") +
                      product)
            .OnClickBuy();
        // The popup needs this long to come in before it can be used.
        Run(.6);
    }
    void AskForName(const char* name) {
        auto& frame = Get<ChangeNicknameFrame>("Popups/PopupNickname");
        frame.SetOn();
        Run(.1);
        frame.inputFieldNickname->SetText(name);
        frame.ChangeName();
    }
    // Returns the spare pieces of the record; the caller relies on there being two at least.
    static std::vector<EquipmentInfo*> Bows() {
        for (int count = 0; count < 2; ++count)
            Player().PickEquipment(*EquipmentCsvData::dict.at("bow5"), 1);
        return SpareEquipments(Record());
    }
};
}  // namespace

TEST_F(LateAnswers, GemsThatAreNeededForOneThingBuyNoOther) {
    Record().dia = 230;
    Record().cashDia = 0;
    Record().nickChangeCount = 1;
    // 40 and 200 gems together exceed the 230. While the new name is pending its price counts as
    // spent, so the purchase is refused before the server hears of it. A granted name leaves 230 -
    // 200 = 30, a refused one all 230.
    for (bool granted : {false, true}) {
        OpenPicker("normal_arcadeTicket");  // for 40
        HoldBack("/changeNick", granted ? R"({"success": true, "newNickName": "Ida"})"
                                        : R"({"success": false, "failReason": "taken"})");
        AskForName("Ida");  // for 200
        PopupShopConfirm::instance->OnClickConfirm();
        EXPECT_EQ(Toast(), "보석이 부족합니다.");
        Answer();
        EXPECT_EQ(Asked("/buyProduct"), 0);
        EXPECT_EQ(Record().dia, granted ? 30 : 230);
        // Closes the picker, so that the next round opens it afresh.
        PopupShopConfirm::instance->SetOff();
        Run(.6);
    }
}

TEST_F(LateAnswers, ASummonDrawsWhatWasTapped) {
    Record().dia = 1000;
    Get<BaseFrame>("FrameGroup/SummonFrame").SetOn();
    Run(.6);
    auto& panel = *At("FrameGroup/SummonFrame").GetComponentInChildren<SummonPanel>(true);
    HoldBack("/checkUpdate");
    panel.ReqSummon(0);
    // Changes the tab while the summon is still waiting for its reply.
    for (TabItem* tab : panel.equipmentSubTabMenu->tabItems)
        if (tab->Name() == "Armor")
            tab->Activate();
    // Without this the test would prove nothing: the panel must really have moved on before the
    // reply comes.
    ASSERT_EQ(panel.type, SummonType::armor);
    Answer();
    EXPECT_EQ(Record().summonExpArmor, 0);
    // The draw counts for weapons, the type at the time of the tap, and the panel goes back to
    // them.
    EXPECT_EQ(Record().summonExpWeapon, 1);
    EXPECT_EQ(panel.type, SummonType::weapon) << "the results offer to summon the same again";
}

TEST_F(LateAnswers, AWindowStaysWithThePieceThatItShows) {
    std::vector<EquipmentInfo*> bows = Bows();
    Record().ingot = 1'000'000'000;
    auto& popup = Get<PopupUpgradeEquipment>("Popups/PopupUpgradeEquipment");
    // The first round opens another piece before the reply comes, the second opens none. The null
    // needs its cast so that both entries have one type.
    for (EquipmentInfo* openedSince : {bows[1], static_cast<EquipmentInfo*>(nullptr)}) {
        // Emptied in each round, so that a modification found afterwards stems from this round's
        // reply.
        bows[0]->modifies.clear();
        popup.SetEquipment(*bows[0]);
        Run(.6);
        HoldBack("/checkUpdate");
        popup.OnClickModify();
        popup.SetOff(false);
        Run(.6);
        if (openedSince)
            popup.SetEquipment(*openedSince);
        Answer();
        EXPECT_FALSE(bows[0]->modifies.empty());
        // A piece opened since stays on show. Otherwise the closed window comes back with the
        // piece that was modified.
        EXPECT_EQ(popup.equipmentInfo, openedSince ? openedSince : bows[0]);
        EXPECT_FALSE(popup.IsHidden());
    }
}

TEST_F(LateAnswers, AQuantityPickerStaysOpenForWhatItAsksNow) {
    OpenPicker("normal_arcadeTicket");
    HoldBack("/buyProduct");
    Tap(buy);
    PopupShopConfirm::instance->SetOff(false);
    Run(.6);
    OpenPicker("normal_dungeonTicket");
    // Read while the purchase is held back, so the one ticket more can come only from the late
    // reply, although the picker now offers another product.
    int keys = Record().arcadeTicket;
    Answer();
    EXPECT_EQ(Record().arcadeTicket, keys + 1);
    // Long enough for a popup to close, had the reply closed the wrong one.
    Run(.6);
    EXPECT_FALSE(PopupShopConfirm::instance->IsHidden());
    EXPECT_TRUE(Get<Button>(buy).interactable);
}

TEST_F(LateAnswers, ASweepIsMadeInTheDungeonWhereItWasTappedOrNotAtAll) {
    Record().vrTicket = Record().arcadeTicket = 1;
    auto& popup = Get<PopupBattleSweep>("Popups/PopupBattleSweep");
    popup.SetType(BattleType::vr);
    HoldBack("/checkUpdate");
    popup.OnClickSweepItem(*popup.battleSweepItems[0]);
    // The dungeon changes between the tap and the reply. Neither ticket may be spent: the sweep is
    // dropped, not moved to the arcade.
    popup.SetType(BattleType::arcade);
    Answer();
    EXPECT_EQ(Record().arcadeTicket, 1);
    EXPECT_EQ(Record().vrTicket, 1);
}

TEST_F(LateAnswers, AGuildMemberIsNotShownWithTheStageOfTheOneBefore) {
    auto& popup = Get<PopupGuildManageMember>("Popups/PopupGuildManageMember");
    HoldBack("/getOtherUserInfo",
             R"({"success": true, "otherUserInfo": {"clearedChapterNum": 10300}})");
    // The first member's reply is late and tells of a stage, the second one's fails. The dash
    // shows that neither the late stage nor an older one is left standing.
    server.Script("/getOtherUserInfo", {Json::Parse(R"({"success": false})")});
    for (int userIdx : {501, 502}) {
        GuildMemberInfo member;
        member.userIdx = userIdx;
        popup.SetGuildMemberInfo(member, true);
    }
    Answer();
    EXPECT_EQ(popup.textChapter->text, "-");
}

TEST_F(LateAnswers, AMailThatWasClaimedMeanwhileDoesNotComeBack) {
    auto askForMails = [this] {
        HoldBack("/ask", R"({"success": true, "mails": [
            {"mailIdx": 7, "state": 1, "rewards": [{"type": "dice", "amount": 5}]}]})");
        Ask();
    };
    askForMails();
    Answer();
    GotoUtil::Instance->Goto_MailFrame();
    Run(.6);
    int dice = Record().dice;
    // Asks for the mails while mail 7 is unclaimed, so the late reply still lists it after it has
    // been taken.
    askForMails();
    Tap("FrameGroup/MailFrame/Content/Column/List/View/Content/Mail/Take");
    Answer();
    // The reward is paid once, and the stale list does not bring the mail back.
    EXPECT_EQ(Record().dice, dice + 5);
    EXPECT_TRUE(Player().mails.empty());
}

TEST_F(LateAnswers, TheChatKeepsWhatWasTypedSince) {
    Record().clearedChapterNum = 10100;
    auto& chat = *canvas->GetComponentInChildren<ChatFrame>(true);
    // The sent "Hello" is cut from the front of what stands there: "Hello there" leaves " there",
    // while "Bye" does not begin with it and stays whole. This holds although the server refuses
    // the line.
    for (auto [typedSince, left] :
         {std::pair{"Hello", ""}, {"Hello there", " there"}, {"Bye", "Bye"}}) {
        chat.inputField->SetText("Hello");
        HoldBack("/chat", R"({"success": false, "failReason": "no"})");
        chat.OnClickSend();
        chat.inputField->SetText(typedSince);
        Answer();
        EXPECT_EQ(chat.inputField->Text(), left);
    }
}

TEST_F(LateAnswers, AResearchThatIsBeingCompletedStillRuns) {
    Player().PickEquipment(*EquipmentCsvData::dict.at("arcade"), 1000);
    GotoUtil::Instance->Goto_ResearchFrame_Dungeon();
    Run(.6);
    auto& entry = Get<ResearchDungeonItem>("FrameGroup/ResearchFrame/Content/Dungeon/Items/arcade");
    for (bool finishedByHand : {false, true}) {
        int level = Record().GetUpgrade("arcade");
        // Puts the start so far back that 1.5 seconds remain. The run of two seconds below then
        // passes the natural end while the completion is still unanswered.
        Record().myDateTimes["arcade"] =
            Player().modServerTime -
            TimeSpan::FromSeconds(Player().GetResearchDungeonTime("arcade") - 1.5);
        HoldBack("/completeResearchDungeon");
        if (finishedByHand) {
            entry.OnClickCompleteNow();
            Confirm("Popups/PopupConfirm/Board/ButtonConfirm");
        }
        Run(2);
        // Counted after the tap but before the reply, since the price of finishing by hand is
        // taken when the reply comes. A research that ends by itself costs nothing.
        int held = Player().GetNonEquipableEquipmentCount("arcade");
        // A start at this point must not be sent, as the running research is still being
        // completed.
        entry.OnClickStart();
        Answer();
        auto paths = server.TakePaths();
        EXPECT_THAT(paths, testing::Not(testing::HasSubstr("/startResearchDungeon")));
        // One level more in both rounds, also where finishing by hand and the natural end fall
        // together.
        EXPECT_EQ(Record().GetUpgrade("arcade"), level + 1);
        EXPECT_EQ(Player().GetNonEquipableEquipmentCount("arcade") < held, finishedByHand);
        EXPECT_FALSE(Player().IsResearchDungeonRunning("arcade"));
    }
}

TEST_F(LateAnswers, ARepeatedRequestKeepsItsNumber) {
    // The first attempt fails with 503 and is repeated, so two askings make three requests. With a
    // first number of 7 they would carry 7, 7 and 8: the repeat is recognisable as the same
    // request, and the next one counts on.
    server.Script("/ask", {.reply = {}, .raw = "", .status = 503});
    Ask();
    Ask();
    EXPECT_TRUE(RunUntil([this] { return replies == 2; }));
    std::vector<int64_t> numbers;
    for (const ScriptedServer::Request& request : server.Take())
        numbers.push_back(request.number);
    ASSERT_EQ(numbers.size(), 3u);
    EXPECT_EQ(numbers[0], numbers[1]);
    EXPECT_EQ(numbers[2], numbers[1] + 1);
}

// In real time, as a player has it: the other tests wait for the server in any case.
TEST_F(GameGround, AServerThatCrashedIsBackBeforeThePlayerNotices) {
    DataFolder folder{{}};
    Options options;
    options.headless = Clock::simulated = true;
    BattleStart::LogIn(options);
    Run(2);
    ServerLink::lockStep = false;
    std::this_thread::sleep_for(std::chrono::seconds(4));  // it did not start a moment ago
    LocalServer::Kill();
    bool answered = false;
    HttpNetworkManager::instance->ReqInfo("/checkUpdate").ThenAlways([&](const Json&) {
        answered = true;
    });
    int frames = 0;
    // Each frame of 0.02 seconds is paired with a real sleep of 20 milliseconds, so game and wall
    // clock go roughly together. The 150 frames allow about three seconds for the server to
    // return, and the waiting sign may not show in any of them.
    for (; !answered && frames < 150; ++frames) {
        Run(.02);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        EXPECT_FALSE(HttpNetworkManager::instance->IsWaitingShown());
    }
    EXPECT_TRUE(answered);
    Loop::Restart();
    Clock::simulated = false;
}

TEST_F(LateAnswers, WhoeverLeavesMeanwhileReadsThatTheGameIsSaving) {
    // The question whether to leave is open when the saving starts, and it has to give way to the
    // notice.
    BackButtonManager::instance->popupTerminate->SetOn();
    Run(.5);
    NetworkView::instance->ShowWaiting(NetworkView::Waiting::saving);
    EXPECT_TRUE(IsOpen("Network/Waiting/Board/Saving"));
    EXPECT_FALSE(IsOpen("PopupTerminate")) << "it would hide the words";
}
