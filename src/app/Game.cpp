#include "app/Game.h"

#include "app/BattleStart.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Program.h"
#include "engine/scene/Scene.h"

int Game::Main(const std::vector<std::string>& arguments) {
    Program::Game game;
    game.start = [](const Options& options) {
        LocalizeManager::Start("ko_KR");
        if (options.scene.empty() || options.scene == "battle")
            BattleStart::Open();
        else
            Scenes::Load(options.scene);
    };
    game.report = BattleStart::Report;
    return Program::Run(arguments, game);
}
