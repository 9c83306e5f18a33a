/*
 * Gives the program its callbacks: how to start, what to show when a file is broken, and what to
 * report. The start settles country and language, then chooses the way in by options.scene: the
 * game as a player meets it, a battle from a record, the gallery of screens, or a single scene. It
 * also offers played sessions some states, such as Korean text left on the screen.
 */
#include "app/Game.h"

#include <cstdlib>
#include <sstream>
#include <stdexcept>

#include "app/BattleStart.h"
#include "app/ServerStart.h"
#include "app/TableLoading.h"
#include "core/log/Vn.h"
#include "core/present/VnLocaleManager.h"
#include "core/text/StringUtil.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/PlayedSession.h"
#include "engine/app/PlayerSight.h"
#include "engine/app/Program.h"
#include "engine/base/Log.h"
#include "engine/platform/Links.h"
#include "engine/res/Preferences.h"
#include "engine/res/Resources.h"
#include "engine/scene/Scene.h"
#include "services/Platform.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/widgets/Beckon.h"
#include "ui/gallery/ScreenGallery.h"

namespace {
// What the machine speaks. Runs that nobody sits at repeat everywhere, so they speak the game's own
// language.
std::string SystemLanguage(const Options& options) {
    // An explicit choice wins, then the fixed language of unattended runs, then the first variable
    // that is set and not empty. The value may carry more than the language, like "ko_KR.UTF-8";
    // Main cuts it down for VnLocaleManager.
    if (!options.language.empty())
        return options.language;
    if (options.headless || !options.play.empty())
        return "ko_KR";
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value)
            return value;
    return "en_US";
}

std::string Country(const Options& options) {
    if (!options.country.empty())
        return options.country;
    // Asks with empty options, so that a language chosen on the command line does not change the
    // country.
    return options.Simulated() ? "KR" : Platform::CountryOf(SystemLanguage({}));
}

// For sessions in other languages: a text that was left untranslated, or nothing. What other
// players say in the chat is in their own language.
std::string KoreanOnScreen() {
    std::istringstream lines(PlayerSight::Describe());
    // The part from the last '" at ' on is cut off before the search for Hangul. A line without it
    // is searched whole.
    for (std::string line; std::getline(lines, line);)
        if (StringUtil::CheckHangul(line.substr(0, line.rfind("\" at "))) &&
            line.find("/Chat/") == line.npos)
            return line;
    return "";
}

// The keys that ask to be pressed.
std::string Beckoning() {
    std::string names;
    for (const Beckon* key : Scenes::FindComponents<Beckon>())
        if (key->IsCalling())
            names += (names.empty() ? "" : " ") + key->object->name;
    return names;
}

void OpenScene(const std::string& name) {
    vn::init();
    Scenes::Load(name);
}

// The game as a player meets it.
void Launch(const Options& options) {
    // A server that fails to open ends the start if nobody watches or if a server was asked for.
    // Otherwise the failure is kept in TableLoading::serverFailure and the loading scene or the
    // wanted one still opens.
    try {
        ServerStart::Open(options);
    } catch (const std::exception& error) {
        // A player may have no terminal to read it in.
        if (!options.Watched() || !options.server.empty())
            throw;
        Log::Error(TableLoading::serverFailure = error.what());
    }
    BattleStart::OfferStates();
    // While something of the server is awaited, the loading scene comes first even if another
    // scene was asked for.
    OpenScene(options.scene.empty() || !ServerStart::Awaited().empty() ? "LoadingScene"
                                                                       : options.scene);
}
}  // namespace

int Game::Main(const std::vector<std::string>& arguments) {
    Program::Game game;
    // The names with a meaning of their own are tried before the scene files. A name that fits
    // neither throws instead of opening an empty screen.
    game.start = [](const Options& options) {
        // Forgets the stored language so that the option counts. In later lives it stays, and with
        // it what was chosen during play.
        if (!options.language.empty() && options.life <= 1)
            Preferences::DeleteKey("__language__");
        PlayedSession::Offer("screen.korean", KoreanOnScreen);
        PlayedSession::Offer("screen.beckoning", Beckoning);
        PlayedSession::Offer("link.last",
                             [] { return Links::Opened().empty() ? "" : Links::Opened().back(); });
        Platform::country = Country(options);
        std::string language = SystemLanguage(options);
        // Keeps what stands before the first separator: "ko_KR.UTF-8" becomes "ko", and "en-US"
        // becomes "en".
        VnLocaleManager::deviceLanguage = language.substr(0, language.find_first_of("_-.@"));
        LocalizeManager::Start(language);
        // "battle/harbour" plays on from another player's record.
        if (options.scene == "gallery/screens") {
            BattleStart::LogIn(options);
            ScreenGallery::JoinGame();
        } else if (options.scene.empty() || options.scene == "GameScene")
            Launch(options);
        else if (options.scene == "battle")
            BattleStart::LogIn(options);
        else if (options.scene.starts_with("battle/"))
            BattleStart::LogIn(options, options.scene.substr(7));
        else if (!Resources::File("scenes/" + options.scene + ".xml"))
            throw std::runtime_error("no scene \"" + options.scene + "\"");
        else
            OpenScene(options.scene);
    };
    game.showBrokenFile = [](const Options& options, const std::string& problem) {
        // Does not count on start having run, so language and vn are set up here before the text
        // is translated.
        LocalizeManager::Start(SystemLanguage(options));
        vn::init();
        TableLoading::ShowObstacle(
            LC("게임 파일이 없거나 손상되었습니다.\n게임을 다시 설치해 주세요."), problem);
    };
    game.icon = "portraits/ArcherR.png";
    game.report = BattleStart::Report;
    return Program::Run(arguments, game);
}
