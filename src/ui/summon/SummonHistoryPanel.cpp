/*
 * Fetches one day's summon counts from the server and lays them out, one row for each kind of
 * summon. A flag on User starts the request in OnFrame; the reply is read into the panel's record,
 * and FillRows passes each field of it to the row at the same position. The rows turn the keys
 * into heroes or equipment and reuse their cells. A refused or failed request is logged.
 */
#include "ui/summon/SummonHistoryPanel.h"

#include <charconv>

#include "core/io/FJson.h"
#include "core/log/Trace.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/platform/DeviceClock.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"

REGISTER_COMPONENT(SummonHistoryItem)
REGISTER_COMPONENT(SummonHistoryPanel)

namespace {
// Tries the key as an id first, then as an index into the sword list, so "7" gives swords[7]. The
// number starts at the list's size and from_chars leaves it alone when it can't parse, so such a
// key ends as nullptr.
const EquipmentCsvData* PieceOf(const std::string& key) {
    if (auto* row = EquipmentCsvData::dict.Find(key))
        return *row;
    const auto& swords = EquipmentCsvData::typeListDict.at(EquipmentCsvData::Type::sword);
    size_t number = swords.size();
    std::from_chars(key.data(), key.data() + key.size(), number);
    return number < swords.size() ? swords[number] : nullptr;
}

void LogFailure(const std::string& detail, const std::string& result) {
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = "게임오류", .type = "소환내역", .detail = detail, .result = result});
}
}  // namespace

void SummonHistoryItem::SetResults(const SummonHistoryInfos::Results& results) {
    SceneObject& list = *baseItem->object->Parent();
    int used = 0;
    // Called only once a key has been found in its table, so unknown keys leave no gap between the
    // cells.
    auto next = [&]() -> Item& { return ListEntries::At<Item>(list, used++); };
    for (const auto& [key, count] : results) {
        if (auto* hero = type == 0 ? CharacterCsvData::dict.Find(key) : nullptr) {
            next().SetCharacterCsvData(*hero);
        } else if (const EquipmentCsvData* piece = type == 1 ? PieceOf(key) : nullptr) {
            Item& cell = next();
            cell.SetEquipmentCsvData(piece, count, 1);
            // What can be worn has its level where others have their count.
            cell.textLevel->text = Format("×{0}", count);
        }
    }
    // Cells left from a longer list are switched off; with no results that includes baseItem.
    for (int i = 0; i < list.ChildCount(); ++i)
        list.Child(i)->SetActive(i < used);
}

void SummonHistoryPanel::OnCreated() {
    User::instance->eventAttendance.Add(this, &SummonHistoryPanel::OnAttendance);
}

// Not when it is switched on: that also happens once while nobody looks.
void SummonHistoryPanel::OnFrame() {
    User& user = *User::instance;
    // The flag is cleared as it is read, so raising it once gives one request and not one in every
    // frame.
    if (std::exchange(type == Type::today ? user.needReqTodaySummonHistory
                                          : user.needReqYesterdaySummonHistory,
                      false))
        Request();
}

// Yesterday's panel has to ask the server again, which OnFrame does; today's just starts over
// empty.
void SummonHistoryPanel::OnAttendance() {
    if (type == Type::yesterday) {
        User::instance->needReqYesterdaySummonHistory = true;
        return;
    }
    summonHistoryInfos = {};
    FillRows();
}

void SummonHistoryPanel::Request() {
    summonHistoryInfos = {};
    FillRows("소환 내역을 가져오는 중입니다.");
    ServerRequest request{.action = "/getSummonHistory",
                          .body = Json::Object({{"type", EnumName(type)}}),
                          .show = [this](const Json& reply) { ShowReply(reply); }};
    request.refused = [](const Json& reply) {
        ServerRequest::TellReason(reply);
        LogFailure("소환내역 실패", GetFieldString(reply, "failReason"));
    };
    request.failed = [](const std::string& error) {
        vn::traceError(error);
        LogFailure("소환내역 예외", error);
    };
    request.Send(this);
}

void SummonHistoryPanel::ShowReply(const Json& reply) {
    // Without this field the record stays as Request emptied it, and the panel says that there is
    // nothing.
    if (const Json* infos = reply.Find("summonHistoryInfos"))
        summonHistoryInfos = FJson::Deserialize<SummonHistoryInfos>(infos->Text());
    if (textAsOf)
        textAsOf->text = Format(LC("{0}까지의 소환 내역"),
                                DeviceClock::Of(User::instance->modServerTime).ToString("HH:mm"));
    FillRows();
}

void SummonHistoryPanel::FillRows(const char* emptyMessage) {
    size_t row = 0;
    bool any = false;
    EachField<SummonHistoryInfos>([&](const char*, auto member) {
        // Fields beyond the last row are skipped and don't count for the empty message. With six
        // rows only equipmentSub1 to equipmentSub6 are looked at.
        if (row == historyItems.size())
            return;
        const SummonHistoryInfos::Results& results = summonHistoryInfos.*member;
        SummonHistoryItem& item = *historyItems[row++];
        item.object->SetActive(!results.empty());
        item.SetResults(results);
        any = any || !results.empty();
    });
    textEmptyMessage->text = LC(emptyMessage);
    textEmptyMessage->object->SetActive(!any);
}
