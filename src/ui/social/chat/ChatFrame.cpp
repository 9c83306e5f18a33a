/*
 * Runs the full chat window: choosing a channel, showing its lines and sending the player's own.
 * The chosen channel is kept in ChatLines, and RefreshTabs brings this window and the simple frame
 * in line with it. A message passes CheckMayWrite and the checks of its channel, goes to the
 * server, and is published to the other players by Publish only after the reply. Each accepted
 * message starts a timer in remainChatTimes, which limits how many can follow in a short time.
 */
#include "ui/social/chat/ChatFrame.h"

#include "core/log/Trace.h"
#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "data/rules/ChatRules.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/KoreanUtil.h"
#include "engine/loop/Clock.h"
#include "engine/platform/DeviceClock.h"
#include "engine/platform/SystemInfo.h"
#include "engine/text/Utf.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutGroup.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/chat/ChatLines.h"

REGISTER_COMPONENT(ChatFrame)

namespace {
constexpr int firstChapterNum = 10100;

// Answers whether the guild's data is there, and tells the player if it is not.
bool CheckGuild() {
    if (!User::instance->guildInfo)
        AlertUI::Show("먼저 길드에 가입해야 합니다.");
    return User::instance->guildInfo != nullptr;
}

void TellRefusal(const Json& reply) {
    // Only a chat block needs its own handling; other reasons go the common way.
    if (GetFieldString(reply, "failReason") != "chatBlock")
        return ServerRequest::TellReason(reply);
    // Notes the block in the local record too, so that it agrees with the server's answer.
    User::instance->userInfo->chatBlock = 1;
    // A date that cannot be parsed, or none at all, is shown as a block without end.
    auto until = DateTimeOffset::Parse(GetFieldString(reply, "untilBlock"));
    AlertUI::instance->ShowAlert(
        Format(LC("채팅이 블럭되었습니다.\n~{0}"),
               until ? DeviceClock::Of(*until).ToString("yyyy-MM-dd HH:mm:ss") : LC("무기한")));
}

void Publish(ChatType channel, const Json& reply) {
    const User& user = *User::instance;
    const UserInfo& me = *user.userInfo;
    int rank = GetFieldInt(reply, "myRank", -1);
    // The text sent on is the one in the reply, not the one in the input field, so what the server
    // returns is what others read.
    std::string message = GetFieldString(reply, "message");
    if (channel == ChatType::guild)
        ChatStore::instance->SendGuildMessage(rank, me.userNickName, user.GetGuildName(),
                                              user.GetGuildMarkIdx(), message, me.userIdx,
                                              me.guildIdx);
    else
        ChatStore::instance->SendChat(rank, me.userNickName, user.GetGuildName(),
                                      user.GetGuildMarkIdx(), message, me.userIdx);
}
}  // namespace

void ChatFrame::OnCreated() {
    ChatStore::instance->eventChangeChats.Add(this, &ChatFrame::OnChangeChats);
    // Lines already written may come from somebody just blocked or unblocked, so the text is made
    // anew.
    User::instance->eventChangeChatBlockUser.Add(this, &ChatFrame::RefreshChat);
    chatSimpleFrame->eventLeaveGuildChannel.Add(this, [this] {
        // What was meant for the guild is not for all.
        inputField->Clear();
        RefreshTabs();
    });
    // Who sends with the mouse or chooses another channel writes on.
    buttonSend->eventClick.Add(this, [this] {
        OnClickSend();
        inputField->Activate();
    });
    buttonReport->eventClick.Add(this, &ChatFrame::OnClickButtonReport);
    // The place of a tab is also its ChatType value; reordering the buttons would open the wrong
    // channels.
    for (int i = 0; i < int(buttonTabs.size()); ++i)
        buttonTabs[i]->eventClick.Add(this, [this, i] {
            OnClickTab(i);
            inputField->Activate();
        });
    inputField->characterLimit = int(ChatRules::longestMessage);  // the rest would be lost
    inputField->eventValidate.Add(this, StringUtil::OnValidateInputChar);
    inputField->eventValueChanged.Add(this, &ChatFrame::OnValueChangeInputField);
    inputField->eventSubmit.Add(this, [this](const std::string&) {
        // The enter key does not pass through the button, so a message still under way has to be
        // checked for here.
        if (buttonSend->interactable)
            OnClickSend();
        // It is on its way, or came too soon; the next keys write on instead of leading the party.
        if (!buttonSend->interactable || !inputField->Text().empty())
            inputField->Activate();
    });
}

void ChatFrame::OnFrame() {
    // Real time is used, so the limit does not depend on the game's speed.
    for (float& time : remainChatTimes)
        time -= Clock::RealDelta();
    std::erase_if(remainChatTimes, [](float time) { return time < 0; });
    // Scrolling waits for the next frame after a change, and several changes in one frame cost one
    // rebuild. The layout must be rebuilt first, or the end would be that of the old text; 0 is
    // the bottom.
    if (std::exchange(scrollToEnd, false)) {
        Layout::Rebuild(*object->rect);
        scrollRect->SetVerticalNormalizedPosition(0);
    }
}

void ChatFrame::OnValueChangeInputField(const std::string& text) {
    inputField->SetText(StringUtil::StripEmoji(text, true));
}

void ChatFrame::OnClickTab(int idx) {
    auto channel = ChatType(idx);
    // A member may be quicker than the news of the guild.
    bool isMember = User::instance->userInfo->guildIdx > 0;
    // CheckGuild comes last because it shows an alert: it is reached only for the guild's tab and
    // only when the player's record names no guild.
    if (channel == chatType || (channel == ChatType::guild && !isMember && !CheckGuild()))
        return;
    // Must precede RefreshTabs, which reads the choice back from ChatLines.
    ChatLines::ChooseChannel(channel);
    RefreshTabs();
}

void ChatFrame::RefreshTabs() {
    chatType = ChatLines::ChosenChannel();
    rollingNotice->SetActive(chatType == ChatType::system);
    float tickerRoom = chatType == ChatType::system ? rollingNotice->rect->Size().y : 0;
    // Keeps the first lines clear of the notice: a notice 40 high gives a padding of 48, and
    // without one it is 8.
    scrollRect->content->object->GetComponent<LayoutGroup>()->padding.top = 8 + tickerRoom;
    for (int i = 0; i < int(buttonTabs.size()); ++i) {
        bool chosen = i == int(chatType);
        buttonTabs[i]->GetComponent<Image>()->sprite = chosen ? spriteSelected : spriteUnselected;
        buttonTabs[i]->object->GetComponentInChildren<Label>(true)->color =
            Color::Rgb(chosen ? 0x3D2B3F : 0xFFF6E6);
    }
    chatSimpleFrame->RefreshTabs();
    RefreshChat();
}

void ChatFrame::OnChangeChats(ChatType type, const std::vector<Chat>& chats) {
    // Changes in other channels, or while the window is hidden, are not written; RefreshTabs calls
    // RefreshChat when a tab is chosen.
    if (!object->ActiveInHierarchy() || type != chatType)
        return;
    ChatLines::WriteNewest(textArea->text, chats, User::instance->userInfo->chatBlockUsers,
                           ChatStore::CHAT_SHOW_LIMIT);
    scrollToEnd = true;
}

// The tests run in order and only the first that fails speaks, so the player gets one alert at a
// time.
bool ChatFrame::CheckMayWrite() const {
    ChapterCsvData** first = ChapterCsvData::chapterNumDict.Find(firstChapterNum);
    // If the table has no such chapter, this condition is skipped rather than shutting everybody
    // out.
    if (first && User::instance->userInfo->clearedChapterNum < firstChapterNum)
        AlertUI::instance->ShowAlert(KoreanUtil::MustClearFirst((*first)->name));
    else if (StringUtil::IsNullOrWhiteSpace(inputField->Text()))
        AlertUI::Show("내용을 입력해주세요.");
    else if (remainChatTimes.size() >= CHAT_LIMIT_COUNT)
        AlertUI::Show("짧은 시간에 너무 많은 채팅을 보내려 하였습니다.\n잠시후 다시 시도해주세요.");
    else
        return true;
    return false;
}

void ChatFrame::OnClickSend() {
    if (!CheckMayWrite())
        return;
    UiSound::Play(&AudioClips::costumeSelectSound);
    // Stricter than the tab, which opens on the guild's index alone; publishing also needs the
    // guild's name and mark.
    if (chatType == ChatType::guild && !CheckGuild())
        return;
    if (chatType == ChatType::system)
        return AlertUI::Show("시스템탭에서는 채팅을 보낼 수 없습니다.");
    // A copy of the whole text, before the cut, since it is compared with the field when the reply
    // comes.
    const std::string sent = inputField->Text();
    ServerRequest request{
        .action = "/chat",
        .body = Json::Object(
            {{"chatType", int(chatType)}, {"message", CutUtf16(sent, ChatRules::longestMessage)}}),
        .allow = [this](bool value) { VnWidgetExtension::SetInteractableExt(buttonSend, value); },
        .refused = TellRefusal};
    // The line goes where it was written, whichever tab is open when the reply comes.
    request.show = [this, channel = chatType](const Json& reply) {
        Publish(channel, reply);
        // Only messages that the server took count towards the limit; refused and failed ones cost
        // nothing.
        remainChatTimes.push_back(CHAT_LIMIT_TIME);
    };
    // The player sees no alert here; the error goes to the trace and to the server's user log.
    request.failed = [](const std::string& error) {
        vn::traceError(error);
        HttpNetworkManager::instance->ReqInfoUserLog(
            {.eventName = "게임오류", .type = "/chat", .cause = "예외", .detail = error});
    };
    request.Send(this).Then(this, [this, sent](const Json&) {
        // What has been typed since stays.
        if (const std::string& text = inputField->Text(); text.starts_with(sent))
            inputField->SetText(text.substr(sent.size()));
        inputField->AcceptText();
    });
}

void ChatFrame::OnClickButtonReport() {
    // The link is built at each click from the player's id, the device model and the operating
    // system.
    HttpNetworkManager::OpenURL(ChatLines::ReportLink(User::instance->userInfo->userId,
                                                      SystemInfo::DeviceModel(),
                                                      SystemInfo::OperatingSystem()));
}
