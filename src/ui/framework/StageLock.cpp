/*
 * Sets a required stage number against the last one the player has cleared, and looks the number
 * up in the chapter table for a caption or a toast.
 */
#include "ui/framework/StageLock.h"

#include "data/tables/ChapterCsvData.h"
#include "data/text/KoreanUtil.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"

bool StageLock::IsLocked(int needChapterNum) {
    const UserInfo* info = User::instance ? User::instance->userInfo.get() : nullptr;
    // With no user there is no lock. Needing 5 with 4 cleared is locked, with 5 it is open.
    return info && needChapterNum > 0 && info->clearedChapterNum < needChapterNum;
}

std::string StageLock::Caption(int needChapterNum) {
    const ChapterCsvData& stage = *ChapterCsvData::chapterNumDict.at(needChapterNum);
    return Format(LC("챕터{0}-{1}"), stage.chapter, stage.num);
}

bool StageLock::Check(int needChapterNum) {
    if (!IsLocked(needChapterNum))
        return true;
    if (AlertUI::instance)
        AlertUI::instance->ShowAlert(
            KoreanUtil::MustClearFirst(ChapterCsvData::chapterNumDict.at(needChapterNum)->name));
    return false;
}
