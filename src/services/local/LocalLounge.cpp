/*
 * Shows a page in place of a community site and keeps a reference to it, so that CloseView can
 * close it from outside.
 */
#include "services/local/LocalLounge.h"

#include "data/text/LocalizeManager.h"
#include "services/local/SystemPage.h"

void LocalLounge::Show() {
    page = &SystemPage::Show(
        {LocalizeManager::GetString("라운지"),
         LocalizeManager::GetString(
             "이 게임에는 커뮤니티 사이트가 없습니다.\n다른 플레이어는 랭킹에서 만나 보세요."),
         {LocalizeManager::GetString("랭킹 보기")}},
        [this](int choice) {
            // Closing the page sends no menu code.
            if (choice != SystemPage::closed && onInGameMenuCode)
                onInGameMenuCode("Goto_RankingFrame_Top50");
        });
}

void LocalLounge::CloseView() {
    if (page)
        page->Close();
}
