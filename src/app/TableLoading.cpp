/*
 * Brings the data tables into memory, one table per frame, and holds the start back for good when
 * something essential fails. Both batches pass through Load, which gives each table to LoadOrTell
 * and never finishes after a failure. The second routine goes on to the extras, the template
 * check, a failure of the game's own server, the wait for another server and the missing texts,
 * and only then sets its flag. The flags and serverFailure are static, so one state serves all
 * instances, and it is cleared at program load.
 */
#include "app/TableLoading.h"

#include <sstream>

#include "app/ServerStart.h"
#include "battle/skills/TemplateRules.h"
#include "core/log/Trace.h"
#include "core/present/VnEngineUtil.h"
#include "engine/base/ProgramLoad.h"
#include "engine/res/Resources.h"
#include "services/local/SystemPage.h"
#include "ui/framework/LocalizeString.h"

namespace {
const AtProgramLoad reset(100, [] {
    TableLoading::loadTask1Completed = TableLoading::loadTask2Completed = false;
    TableLoading::serverFailure.clear();
});

std::string WithReason(const std::string& text, const std::string& reason) {
    return text + "\n<size=80%><color=#A9B3DF>" + reason + "</color></size>";
}

// On false the page that names the table is already open, so the caller only has to stop.
// mayBeEmpty excuses a load that returns false, but not one that throws.
bool LoadOrTell(const DataTables::Table& table) {
    std::string reason;
    try {
        if (table.load() || table.mayBeEmpty)
            return true;
        reason = "the file is missing or has no rows";
    } catch (const std::exception& error) {
        reason = error.what();
    }
    vn::traceError(Format("The table \"{0}\" could not be loaded: {1}", table.name, reason));
    TableLoading::ShowObstacle(
        Format(LC("데이터 표 {0}을(를) 읽을 수 없습니다.\n게임을 다시 설치해 주세요."), table.name),
        reason);
    return false;
}

// Without some of its texts the game can still be played, partly in Korean.
Routine TellMissingTexts() {
    std::string missing;
    // If the list itself cannot be read, its own name stands in as the only entry, so the loop
    // looks for "text/files.txt" and reports that as missing.
    std::istringstream files(Resources::Text("text/files.txt").value_or("files.txt"));
    for (std::string file; std::getline(files, file);)
        if (!file.starts_with('#') && !Resources::File("text/" + file))
            missing += (missing.empty() ? "text/" : ", text/") + file;
    if (missing.empty())
        co_return;
    vn::traceError("Texts are missing: " + missing);
    SystemPage::Show(
        {LC("오류"),
         WithReason(LC("번역 파일이 없습니다.\n일부 글이 한국어로 표시됩니다."), missing),
         {LC("계속하기"), LC("게임 종료")}},
        [](int choice) {
            if (choice == 1)
                VnEngineUtil::Quit();
        });
    // Holds LoadSecondBatch here, and so its flag, until the player has closed the page.
    co_await Until([] { return !SystemPage::IsOpen(); });
}
}  // namespace

void TableLoading::ShowObstacle(const std::string& text, const std::string& reason) {
    SystemPage::Show({LC("오류"), WithReason(text, reason), {LC("게임 종료")}},
                     [](int) { VnEngineUtil::Quit(); });
}

Routine TableLoading::Load(std::span<const DataTables::Table> batch, float* percent) {
    for (size_t i = 0; i < batch.size(); ++i) {
        co_await NextFrame();
        // The condition never comes true, so neither this routine nor the one awaiting it gets any
        // further and no completion flag is set.
        if (!LoadOrTell(batch[i]))
            co_await Until([] { return false; });
        // Counts finished tables: with four of them it reads 0.25 after the first and 1 after the
        // last. An empty batch leaves it untouched; the extras pass null and don't show in the
        // progress.
        if (percent)
            *percent = float(i + 1) / float(batch.size());
    }
}

Routine TableLoading::LoadFirstBatch() {
    loadTask1Completed = loadTask2Completed = false;
    DataTables::StaticInit();
    co_await Load(DataTables::FirstBatch(), &task1Percent);
    loadTask1Completed = true;
}

Routine TableLoading::LoadSecondBatch() {
    co_await Load(DataTables::SecondBatch(), &task2Percent);
    co_await Load(DataTables::Extras(), nullptr);
    TemplateRules::CheckAll();
    // Only now, since a table that the server could not read is better named as that.
    if (!serverFailure.empty()) {
        ShowObstacle(LC("게임 서버를 시작할 수 없습니다."), serverFailure);
        co_await Until([] { return false; });
    }
    co_await ServerStart::Await();
    co_await TellMissingTexts();
    loadTask2Completed = true;
}
