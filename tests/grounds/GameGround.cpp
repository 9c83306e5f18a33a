/*
 * Starts the whole game from a named record on wiped preferences and reads back what it shows.
 * Open has to come before lookups by path, because they start at the canvas it finds after a
 * second of play.
 */
#include "grounds/GameGround.h"

#include "app/BattleStart.h"
#include "battle/stage/StageSystem.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"

GameGround::GameGround() { Preferences::DeleteAll(); }
GameGround::~GameGround() { Preferences::DeleteAll(); }

void GameGround::Open(const char* record) {
    BattleStart::Open(record);
    Run(1);
    canvas = Scenes::Find("/MasterCanvas");
}

std::string GameGround::TextAt(const std::string& path) { return Get<Label>(path).text; }

std::string GameGround::Toast() {
    const Label& label = *AlertUI::instance->textAlert;
    return label.object->ActiveInHierarchy() ? label.text : "";
}

StageSystem& GameGround::Stage() { return *StageSystem::instance; }
User& GameGround::Player() { return *User::instance; }
