// Every port of the player's state is empty again when the program starts anew.

#include "engine/base/ProgramLoad.h"
#include "player/AccountPort.h"
#include "player/GuidePort.h"
#include "player/PlayerView.h"
#include "player/RemoteConfig.h"
#include "player/RequestPort.h"
#include "player/SavePort.h"

namespace {
// A reset that puts back what the variables hold now.
template <class... Values>
std::function<void()> BackToNow(Values&... values) {
    // Holds references to the variables and copies of their values. The copies are assigned and
    // not moved, so the same reset can run again and again.
    return [&values..., ... first = values] { ((values = first), ...); };
}

// The values are copied while this file's statics are built. The ports are inline variables from
// the headers above, so they already hold their defaults by then. A new port has to be added to
// one of these lists, or it keeps its old handler after a restart.
const AtProgramLoad resetSaves(10, BackToNow(SavePort::setInt, SavePort::setLong,
                                             SavePort::setDouble, SavePort::setString,
                                             SavePort::setDateTime, SavePort::hasString,
                                             SavePort::saveNow, SavePort::setRemainSaveTime,
                                             SavePort::log, SavePort::deleteAccountPreferences));
// Handlers often capture objects of the run that set them; putting the defaults back lets go of
// those captures.
const AtProgramLoad resetRequests(10,
                                  BackToNow(RequestPort::send, RequestPort::isFinishedNetwork,
                                            RequestPort::isTestServer, RequestPort::localIp,
                                            RequestPort::setNeedRestart, RequestPort::setServerInfo,
                                            RequestPort::showDarkPanelForGameClose));
const AtProgramLoad resetAccount(10,
                                 BackToNow(AccountPort::loginType, AccountPort::signedIn,
                                           AccountPort::signOut, AccountPort::restoreGlobalPrefs,
                                           AccountPort::initChat, AccountPort::cancelAllNotis,
                                           AccountPort::trackNewAccount));
// Afterwards the guide counts as complete and holds no fight, until one fills these in again.
const AtProgramLoad resetGuide(10, BackToNow(GuidePort::addGuideQuestIdx,
                                             GuidePort::refreshGuideQuest, GuidePort::isCompleteAll,
                                             GuidePort::confirmedSpeechItemIdx,
                                             GuidePort::guideQuestIdx, GuidePort::holdsFight));
// RemoteConfig::current is plain data, not a function, but goes back the same way: fpsMedium is 60
// again, whatever the server had sent.
const AtProgramLoad resetRest(10, BackToNow(PlayerView::guildMarkCount, RemoteConfig::current));
}  // namespace
