#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/io/Json.h"

namespace server {

// Thrown by an action that says no; whatever it has done so far is undone. The reason reaches the
// player in the player's language, the fields are added to the reply.
struct Refusal {
    std::string_view reason;
    Json fields = Json::Object();
};

inline void Require(bool condition, std::string_view reason) {
    if (!condition)
        throw Refusal{reason};
}

std::vector<std::string> Languages();  // "KO", "EN" and the other six

// A Korean text of the game in the language named ("EN", "Zh_Hant"); any other text as it is.
std::string Translate(std::string_view key, std::string_view language);
// What players hear who don't read Korean: the notices that come with the game are translated, an
// operator's own stand in English.
std::string TranslateNotice(const std::string& korean, const std::string& english,
                            std::string_view language);

namespace reasons {
// The game itself reacts to these.
constexpr std::string_view duplicateConnect = "duplicateConnect", gameBlock = "gameBlock",
                           onetimeBan = "onetimeBan", badRequest = "badRequest",
                           needUpdate = "needUpdate", maintenance = "maintenance",
                           chatBlock = "chatBlock", alreadyUsed = "alreadyUsed";

// These it shows.
constexpr std::string_view bad = "잘못된 요청입니다.";
constexpr std::string_view notYet = "준비중입니다.";
constexpr std::string_view noRight = "권한이 없습니다.";
constexpr std::string_view tooEarly = "잠시후 다시 시도해주세요.";
constexpr std::string_view loginBad = "로그인 정보가 올바르지 않습니다.";
constexpr std::string_view linked = "이미 다른 계정에 연동되어 있습니다.";
constexpr std::string_view mailBad = "이메일을 정확하게 입력해주세요.";
constexpr std::string_view keyBad = "KEY를 정확하게 입력해주세요.";
constexpr std::string_view nameEmpty = "이름을 입력해주세요.";
constexpr std::string_view nameSame = "다른 이름을 입력하세요.";
constexpr std::string_view nameBad = "사용할 수 없는 이름입니다.";
constexpr std::string_view nameTaken = "이미 사용 중인 이름입니다.";
constexpr std::string_view sold = "더 이상 구입할 수 없습니다.";
constexpr std::string_view soldToday = "오늘은 더 이상 구입할 수 없습니다.";
constexpr std::string_view coupon = "쿠폰 코드를 사용할 수 없습니다.";
constexpr std::string_view couponUsed = "이미 사용한 쿠폰입니다.";
constexpr std::string_view buffFull = "버프 시간은 최대 24시간 까지만 채울 수 있습니다.";
constexpr std::string_view researchMax = "더 이상 연구할 수 없습니다.";
constexpr std::string_view noGuild = "먼저 길드에 가입해야 합니다.";
constexpr std::string_view inGuild = "이미 길드에 가입되어 있습니다.";
constexpr std::string_view guildFull = "길드 인원이 가득 찼습니다.";
constexpr std::string_view joinTypeChanged = "길드의 가입 방식이 바뀌었습니다.";
constexpr std::string_view guildGone = "존재하지 않는 길드입니다.";
constexpr std::string_view guildLevel = "길드 레벨이 부족합니다.";
constexpr std::string_view membersFirst = "먼저 자신을 제외한 모든 길드원들을 추방해야 합니다.";
constexpr std::string_view requestsFull = "더 이상 가입 신청을 할 수 없습니다.";
constexpr std::string_view vicesFull = "부길드 마스터를 더 임명할 수 없습니다.";
constexpr std::string_view coins = "길드 코인이 부족합니다.";
constexpr std::string_view votesFull = "더 이상 투표할 수 없습니다.";
constexpr std::string_view textEmpty = "내용을 입력해주세요.";
constexpr std::string_view chatFast =
    "짧은 시간에 너무 많은 채팅을 보내려 하였습니다.\n잠시후 다시 시도해주세요.";
constexpr std::string_view blocksFull = "더 이상 차단할 수 없습니다.";
}  // namespace reasons

}  // namespace server
