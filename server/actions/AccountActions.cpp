/*
 * Serves the requests by which players change their own account: name, address, language,
 * consents, leaving and coming back. Handlers check the body, change call.player and leave the
 * shared rules to accounts; the table at the end ties them to their paths.
 */
#include "data/rules/AccountRules.h"
#include "engine/text/Utf.h"
#include "server/actions/Accounts.h"
#include "server/actions/Action.h"
#include "server/actions/GuildLife.h"
#include "server/actions/Payments.h"
#include "server/base/Input.h"
#include "server/base/Names.h"
#include "server/store/Players.h"
#include "server/store/SureClock.h"

namespace server {
namespace {
constexpr size_t longestName = 12;  // the same limit is in templates/ui/social/nickname.xml
constexpr size_t longestAddress = 254;

void ChangeNick(Call& call) {
    Player& player = call.player;
    // A request for the name the player already has passes without charge and gets that name back.
    // With spaces around it the same name is refused as nameSame, after trimming.
    if (call.Text("newNickName") != player.name) {
        std::string name = Trimmed(call.Text("newNickName"));
        Require(!name.empty(), reasons::nameEmpty);
        Require(name != player.name, reasons::nameSame);
        Require(IsProperName(name, longestName), reasons::nameBad);
        Require(!players::IsNameTaken(call.db, name, player.userIdx), reasons::nameTaken);
        // "Player1002" is kept for the account that will get that number, and whoever bans "1002"
        // means that account.
        Require(!LooksNumbered(name, "player") && !LooksNumbered(name, ""), reasons::nameBad);
        // TellNewName gets nothing but the call, so the new name has to be in the player by then.
        player.name = name;
        guildLife::TellNewName(call);
        payments::TakeGems(call, AccountRules::RenamePrice(player.nickChangeCount));
        // The price above is reckoned with the count before this rename. The first rename finds 0
        // here and brings the founding gift.
        if (player.nickChangeCount++ == 0)
            call.MailboxOf(player).Send(call.settings, "창단 선물", "새 이름을 축하합니다!",
                                        call.settings.mails.founding);
    }
    call.reply.Set("newNickName", player.name);
}

void RegisterEmail(Call& call) {
    std::string address = Trimmed(call.Text("mailAddress"));
    // The count comes first: with one @ the address isn't empty, so front and back may be read. An
    // address that cleaning would alter is refused rather than changed.
    Require(std::ranges::count(address, '@') == 1 && address.front() != '@' &&
                address.back() != '@' && address.find(' ') == address.npos &&
                CleanText(address, longestAddress) == address,
            reasons::mailBad);
    call.player.email = address;
}

// An account that nobody could come back to goes at once; any other has some days of grace.
void RemoveAccount(Call& call) {
    Player& player = call.player;
    if (player.firebaseId.empty() && !call.body["gdpr"].AsBool()) {
        accounts::Remove(call, player.userIdx);
        // The emptied player has number 0, so GameServer::Answer keeps no session for the removed
        // account.
        player = {};
    } else if (!player.IsLeaving()) {
        player.removeAccountTime = call.now;
        player.dropAt = accounts::EndOfGrace(player, LatestClock(call.db, call.now));
    }
}

// Takes back both fields that RemoveAccount sets for the days of grace.
void RestoreAccount(Call& call) {
    call.player.removeAccountTime = never;
    call.player.dropAt = 0;
}

void ChangeLanguage(Call& call) { accounts::TakeLanguage(call.player, call.body); }
// Serves two paths, because TakeConsents goes by the keys in the body and not by the path.
void ChangeConsents(Call& call) { accounts::TakeConsents(call.player, call.body); }

constexpr Action actions[] = {{"/changeNick", ChangeNick},
                              {"/registEmail", RegisterEmail},
                              {"/removeAccount", RemoveAccount, Action::Kind::essential},
                              {"/restoreAccount", RestoreAccount},
                              {"/changeLanguage", ChangeLanguage},
                              {"/adPushAgree", ChangeConsents},
                              {"/nightPushAgree", ChangeConsents}};
}  // namespace

Actions AccountActions() { return actions; }

}  // namespace server
