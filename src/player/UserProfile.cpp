// The player among others: name, title, whom it blocks, and its best results.

#include "core/math/Saturating.h"
#include "data/tables/QuestCsvData.h"
#include "data/text/LocalizeManager.h"
#include "player/AttributeContainer.h"
#include "player/PlayerView.h"
#include "player/User.h"

void User::AddChatBlockUser(int userIdx, const std::string& userNickName) {
    userInfo->chatBlockUsers[userIdx] = userNickName;
    eventChangeChatBlockUser();
}

// The event goes out even if the user wasn't blocked.
void User::RemoveChatBlockUser(int userIdx) {
    userInfo->chatBlockUsers.erase(userIdx);
    eventChangeChatBlockUser();
}

// The old name goes into the log row before it is overwritten. With a price, SubtractDia receives
// the row along with the payment; without one, the row is logged directly.
void User::SetNickname(const std::string& nickname, int price) {
    UserLogRow log{.eventName = "설정",
                   .type = "회사 설립",
                   .cause = userInfo->userNickName,
                   .result = nickname};
    userInfo->userNickName = nickname;
    if (price > 0) {
        userInfo->SubtractDia(price, log);
    } else {
        // The first name is free, and the server sends a gift for it.
        PlayerView::eventInform(LocalizeManager::GetString("안내"),
                                LocalizeManager::GetString(
                                    "회사를 설립하였습니다.\n우편함에서 보상을 받을 수 있습니다."));
        SavePort::log(log);
    }
    EventChangeNickName(nickname);
}

// Empty for an unknown key as well as for a quest without a title, so NickNameWithCalledTitleToStr
// can leave out both title and blank.
std::string User::CalledTitleOfKey(const std::string& calledTitleKey) {
    QuestCsvData** row = QuestCsvData::dict.Find(calledTitleKey);
    return row && !(*row)->titleOri.empty() ? LocalizeManager::GetString((*row)->titleOri) : "";
}

std::string User::NickNameWithCalledTitleToStr(const std::string& nickName,
                                               const std::string& calledTitleKey) {
    std::string title = CalledTitleOfKey(calledTitleKey);
    return title.empty() ? nickName : title + " " + nickName;
}

int User::GetBattleBestReward(const std::string& battleId) const {
    if (battleId == "boss")
        return userInfo->bossBestReward;
    return battleId == "Guild" ? userInfo->guildBestReward : 0;
}

// The first entry of attrList supplies the bonus for the whole account, and an empty list means no
// bonus. For battleNum 40 and a stat of 50 this is 1.5 times 50, so 75.
int User::GetBattleMonsterReward(int battleNum, AttributeType type) const {
    double percent = attrList.empty() ? 0 : attrList.front()->GetStatValue(type);
    return Truncated<int>((1 + percent * 0.01) * (battleNum + 10));
}
