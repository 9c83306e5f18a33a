#include "app/Game.h"

#include "engine/app/Program.h"
#include "engine/scene/Scene.h"

int Game::Main(const std::vector<std::string>& arguments) {
    Program::Game game;
    game.start = [](const Options& options) {
        Scenes::Load(options.scene.empty() ? "gallery" : options.scene);
    };
    return Program::Run(arguments, game);
}
