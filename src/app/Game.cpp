#include "app/Game.h"

#include "app/BattleStart.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Program.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"

int Game::Main(const std::vector<std::string>& arguments) {
    Program::Game game;
    game.start = [](const Options& options) {
        if (!options.language.empty())
            Preferences::DeleteKey("__language__");
        LocalizeManager::Start(options.language.empty() ? "ko_KR" : options.language);
        // "battle/harbour" plays on from another player's record.
        if (options.scene.empty() || options.scene == "battle")
            BattleStart::Open();
        else if (options.scene.starts_with("battle/"))
            BattleStart::Open(options.scene.substr(7));
        else
            Scenes::Load(options.scene);
    };
    game.report = BattleStart::Report;
    return Program::Run(arguments, game);
}
