/*
 * Matches an address against the game's own ones and shows a page inside the game for it. The
 * answer tells the caller whether the address was taken here. The tests run from top to bottom and
 * the first match wins.
 */
#include "services/local/LocalPages.h"

#include "data/text/LocalizeManager.h"
#include "engine/platform/Links.h"
#include "services/LoungeService.h"
#include "services/Platform.h"
#include "services/local/SystemPage.h"

namespace {
// With no choices and an empty answer the page can only be closed, and nobody is told of it.
void ShowText(const std::string& title, const std::string& body) {
    SystemPage::Show({title, body, {}}, {}, "services/SystemPage/Text");
}
}  // namespace

// Some addresses must match whole, others by their beginning: the privacy address may go on after
// its last slash, and the mail addresses after the part compared here. The subject of a chat
// report is compared escaped and in the current language, so whoever builds the address has to use
// the same text and Links::Escape. That test stands before the general mail test because such an
// address passes both; the other way round a report would get the page for enquiries.
bool LocalPages::Show(const std::string& url) {
    using Texts = LocalizeManager;
    if (url == "https://brannic.example/terms")
        ShowText(
            Texts::GetString("이용약관"),
            Texts::GetString("1. 이 게임은 무료이며, 있는 그대로 제공됩니다.\n"
                             "2. 상점은 돈을 받지 않고, 게임 속 물건은 현실에서 가치가 없습니다.\n"
                             "3. 채팅과 이름으로 다른 사람을 괴롭히지 마세요.\n"
                             "4. 데이터 폴더를 지우면 진행 상황도 사라집니다."));
    else if (url.starts_with("https://brannic.example/privacy/"))
        ShowText(Texts::GetString("개인정보 처리방침"),
                 Texts::GetString(
                     "1. 진행 상황, 닉네임, 채팅, 기기 이름과 주소는 게임 서버에 저장됩니다.\n"
                     "2. 따로 정하지 않으면 서버는 이 컴퓨터에서 돌아가며, 아무것도 밖으로 나가지 "
                     "않습니다.\n"
                     "3. 로그인, 상점, 광고, 이용 기록은 이 컴퓨터 안에서만 동작합니다.\n"
                     "4. 설정에서 언제든 계정을 삭제할 수 있습니다."));
    else if (url == "https://brannic.example/lounge")
        Platform::lounge->Show();
    else if (url == "market://details?id=example.brannic")
        SystemPage::Show(
            {Texts::GetString("업데이트"),
             Texts::GetString(
                 "이 게임은 스토어에 올라가 있지 않습니다.\n서버를 운영하는 사람에게 새 "
                 "버전을 받아 주세요."),
             {}});
    else if (url == "market://details?id=example.brannic&reviews")
        SystemPage::Show(
            {Texts::GetString("평가하기"),
             Texts::GetString(
                 "이 게임은 스토어에 올라가 있지 않습니다.\n마음에 들었다면 친구에게 알려 주세요!"),
             {}});
    else if (url.starts_with("mailto:support@brannic.example?subject=" +
                             Links::Escape(Texts::GetString("채팅 신고"))))
        SystemPage::Show(
            {Texts::GetString("채팅 신고"),
             Texts::GetString("이 게임에는 고객 센터가 없습니다.\n해당 유저의 닉네임과 "
                              "스샷을 서버 운영자에게 보내 주세요."),
             {}});
    else if (url.starts_with("mailto:support@brannic.example?"))
        SystemPage::Show(
            {Texts::GetString("1:1 문의"),
             Texts::GetString(
                 "이 게임에는 고객 센터가 없습니다.\n서버를 운영하는 사람에게 ID를 알려 주세요."),
             {}});
    else
        return false;
    return true;
}
