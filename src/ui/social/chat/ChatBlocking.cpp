/*
 * Blocks and unblocks chat partners through two lists built from the same kind of row. A click
 * sends the row's player to the server by Ask; once it agrees, the player's own block list is
 * changed. Both panels listen for changes of that list and fill their rows anew through Show, as
 * they also do when they are enabled.
 */
#include "ui/social/chat/ChatBlocking.h"

#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "data/GameConst.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/chat/ChatLines.h"

REGISTER_COMPONENT(ChatBlockRow)
REGISTER_COMPONENT(ChatBlockUserItem)
REGISTER_COMPONENT(ChatBlockedItem)
REGISTER_COMPONENT(ChatBlockList)
REGISTER_COMPONENT(ChatBlockUserPanel)
REGISTER_COMPONENT(ChatBlockedPanel)

void ChatBlockRow::SetUserInfo(const ChatBlockInfo& info) {
    textName->text = StringUtil::StripTags(info.userNickName);
    userIdx = info.blockUserIdx;
}

// The row may show somebody else by the time the reply comes.
void ChatBlockRow::Ask(const Request& request) {
    // The request is copied into the callback because the caller's temporary is gone when the
    // reply comes. Its texts are literals and its apply is a plain function, so the copy stays
    // valid.
    ServerRequest{
        .action = request.action,
        .body = Json::Object({{request.field, userIdx}}),
        .allow = [this](bool value) { button->interactable = value; },
        .show =
            [request, idx = userIdx, name = textName->text](const Json&) {
                // The local list changes only after the server's consent, so a failed request
                // leaves it as it was.
                request.apply(idx, name);
                AlertUI::instance->ShowAlert(Format("{0}\n[{1}]", LC(request.done), name));
            },
        .failed = ServerRequest::Logs(request.failed)}
        .Send(this);
}

void ChatBlockUserItem::OnClickBlock() {
    Ask({"/chatBlockUser", "blockUserIdx", "차단 완료되었습니다.", "채팅 차단 실패.",
         [](int idx, const std::string& name) { User::instance->AddChatBlockUser(idx, name); }});
}

void ChatBlockedItem::OnClickUnblock() {
    Ask({"/chatUnblockUser", "unblockUserIdx", "차단 해제되었습니다.", "채팅 차단 해제 실패.",
         [](int idx, const std::string&) { User::instance->RemoveChatBlockUser(idx); }});
}

void ChatBlockList::OnCreated() {
    // RefreshInfos is virtual, so this one binding reaches the version of the derived panel.
    User::instance->eventChangeChatBlockUser.Add(this, &ChatBlockList::RefreshInfos);
}

void ChatBlockList::Show(const std::vector<ChatBlockInfo>& userInfos, bool usable) {
    // Counts the blocked players in both panels, not the rows on show.
    textMaxChatBlockNum->text =
        Format("{0}/{1}", int(User::instance->userInfo->chatBlockUsers.size()),
               GameConst::MaxChatBlockNum);
    objectEmpty->SetActive(userInfos.empty());
    // baseItem is the pattern; the rows are its siblings under the same parent and are reused from
    // one filling to the next.
    SocialWidgets::FillRows(*baseItem, userInfos,
                            [&](ChatBlockRow& row, const ChatBlockInfo& info) {
                                row.SetUserInfo(info);
                                VnWidgetExtension::SetInteractableExt(row.button, usable);
                            });
}

void ChatBlockUserPanel::RefreshInfos() {
    const UserInfo& me = *User::instance->userInfo;
    // Candidates come from the normal channel alone. Their buttons go off once the list is full:
    // with a limit of 100, 99 blocked players still allow one more.
    Show(ChatLines::BlockCandidates(ChatStore::instance->chats[int(ChatType::normal)], me.userIdx,
                                    me.chatBlockUsers),
         int(me.chatBlockUsers.size()) < GameConst::MaxChatBlockNum);
}

void ChatBlockedPanel::RefreshInfos() {
    std::vector<ChatBlockInfo> blocked;
    for (const auto& [userIdx, name] : User::instance->userInfo->chatBlockUsers)
        blocked.push_back({.userNickName = name, .blockUserIdx = userIdx});
    // Unblocking stays possible even with a full list.
    Show(blocked, true);
}
